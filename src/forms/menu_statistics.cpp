#include "forms/menu_statistics.h"

#include "forms/label_captions.h"
#include "foundation/main_var.h"
#include "platform/system/date_time.h"
#include "platform/system/exception.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"

#include <QAction>
#include <QMenu>

using namespace Qt::StringLiterals;

void MenuStatistics::showing() {
    if (handleOf(form) != MainVar::MainFormHandle || std::exchange(isCounting, true))
        return;
    // Items may come later, and the menus above tell of them too.
    for (const QMenu *menu : form.findChildren<QMenu *>())
        QObject::connect(menu, &QMenu::triggered, &form, [menu](const QAction *item) {
            if (menu->actions().contains(item))
                count(*item);
        });
}

// Nobody is kept from his work by a count that fails.
void MenuStatistics::count(const QAction &item) {
    if (!canReadCommonDatabase())
        return;
    constexpr int longest = 49;
    const QString caption = item.text().left(longest).remove(u'&').remove(u'\'');
    SqlParameters click = {
        {u"Date"_s, formatDateTime(MainVar::SQLDateFormat, today())},
        {u"Caption"_s, caption},
        {u"User"_s, MainVar::mainUserIde},
    };
    try {
        if (changeUncounted(commonDatabase,
                            u"UPDATE MENUINIT SET [LAST_CLICK_DATE]=:Date, [CLICKS]=[CLICKS]+1 "
                            "WHERE [CAPTION]=:Caption AND [USER_IDE]=:User"_s,
                            click) > 0)
            return;
        click.push_back({u"Handle"_s, tagOf(item)});
        changeUncounted(
            commonDatabase,
            u"INSERT INTO MENUINIT ([LAST_CLICK_DATE], [HANDLE], [CLICKS], [USER_IDE], [CAPTION]) "
            "VALUES (:Date, :Handle, 1, :User, :Caption)"_s,
            click);
    } catch (const Exception &) {
    }
}
