/*
 * Turns a type into its translated question and hands it, with both callbacks, to the common
 * confirm dialog.
 */
#include "client/ui/units/UnitConfirmDialog.h"

#include "client/language/getString.h"

namespace {

// Indexed by UnitConfirmDialog::Type, so the order must match the enum: TYPE_EVOLUTION_NOMAL is 2
// and picks the third text.
constexpr const char* QUESTIONS[] = {
    // by type
    "選択したユニットを売却します。よろしいですか？",
    "☆3以上のユニットが選択されています。\n合成してよろしいですか？",
    "進化します。よろしいですか？",
    "幻獣契約します。よろしいですか？",
    "幻獣契約します。よろしいですか？",
};

} // namespace

UnitConfirmDialog::UnitConfirmDialog(const std::shared_ptr<Parameter>& parameter)
    : CommonConfirmDialog(std::make_shared<CommonConfirmDialog::Parameter>(
          CommonConfirmDialog::Parameter{.body = getString(QUESTIONS[parameter->type]),
                                         .yesCallback = parameter->yesCallback,
                                         .noCallback = parameter->noCallback})) {}
