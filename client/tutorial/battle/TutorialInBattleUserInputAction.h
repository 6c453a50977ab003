// The two lessons of the first battle. Each steers the ordinary input: the cursor shows a button, a talk follows its
// touch, the cursor shows a mark. No other touch is taken.
#pragma once

#include <functional>

class BattleContext;
class TutorialBattleScript;
class UnitState;

class TutorialLesson {
public:
    TutorialLesson(BattleContext& context, TutorialBattleScript& script) : _context(context), _script(script) {}
    virtual ~TutorialLesson() = default;

    [[nodiscard]] virtual int open() = 0; // gives the command that the input shows first
    [[nodiscard]] bool acceptsButton(int command) const;
    void buttonTaken();
    [[nodiscard]] bool acceptsMark(const UnitState& target) const;
    void close();

protected:
    [[nodiscard]] virtual bool asksFor(int command) const = 0;
    virtual void explain(std::function<void()> goOn) = 0;
    void pointAtButton(int command) const;

    BattleContext& _context;
    TutorialBattleScript& _script;
    bool _isExplained = false;
};

// The attack, and what the colours of the marks mean.
class TutorialInBattleUserInputAction1_1 final : public TutorialLesson {
public:
    using TutorialLesson::TutorialLesson;
    int open() override;

private:
    [[nodiscard]] bool asksFor(int command) const override { return command == 0 && !_isExplained; }
    void explain(std::function<void()> goOn) override;
};

// The skill. Every touch on one is explained anew.
class TutorialInBattleUserInputAction1_2 final : public TutorialLesson {
public:
    using TutorialLesson::TutorialLesson;
    int open() override;

private:
    [[nodiscard]] bool asksFor(int command) const override { return command != 0; }
    void explain(std::function<void()> goOn) override;
};
