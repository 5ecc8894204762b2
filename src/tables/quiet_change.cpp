#include "tables/quiet_change.h"

#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"

void changeQuietly(RADOTable &table, const std::function<void()> &assign) {
    if (table.Editing())
        return assign();
    const auto off = rado::eventsOff(table);
    table.SetEnableCalcFields(true);
    table.DisableLFormCtrls();
    const Finally details([&] { table.EnableLFormCtrls(); });
    table.Edit();
    const Finally leaveNothingHalfDone([&] { table.Cancel(); });
    assign();
    table.Post();
}
