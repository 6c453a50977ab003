// A table of the game: it brings itself up to date in an older store, and takes rows as the server sends them.
#pragma once

#include "client/framework/modelstore/ARModel.h"

class ModelBase final : public ARModel {
public:
    explicit ModelBase(ModelInfo info);

    // A row with the same key is replaced as a whole: columns that the new one lacks are empty then. Members that are
    // no columns are passed over; without any column nothing is written, and the answer is false.
    bool replace(const stage::Value& row) const;
    // The same for a caller that binds a value for every column, texts by `bindEscaped`.
    [[nodiscard]] ARStatement replacement() const;
    static void bindEscaped(ARStatement& statement, const std::string& text);
    static void bindEscaped(ARStatement& statement, const auto& value) { statement.bind(value); }

    // How `replace` stores texts: a backslash with an n is the server's line break, and apostrophes become double
    // quotes. Stored texts are shown and compared in that form.
    [[nodiscard]] static std::string escape(std::string text);

    [[nodiscard]] std::string getCreateTableSQL() const { return sql::createTable(info()); }
    void executeAlterTableSQL() const; // adds the columns that the stored table lacks; those it has beyond ours stay

private:
    std::string _replaceText;
};
