/*
 * Writes finished pages and makes the texts that printouts share. A body goes into the common
 * frame and on to writeHtml, which turns it into bytes; the charset named in the frame and the
 * bytes come from one encoding and so must agree.
 */
#include "printouts/printout.h"

#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "foundation/pictures/print_shades.h"
#include "foundation/rounding.h"
#include "foundation/whole_file.h"
#include "personnel/personnel_module.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/format_date.h"
#include "platform/system/system_path.h"
#include "tables/column_rights.h"

#include <QStringEncoder>

using namespace Qt::StringLiterals;

void writePage(const QString &path, const QString &title, const QString &body, const PageEncoding &encoding) {
    // Read at the first page and then kept, so a changed frame shows after a restart.
    static const PageParts frame(u"frame"_s);
    writeHtml(
        path,
        frame.fill({},
                   {{u"charset", encoding.charset}, {u"title", title}, {u"body", PageValue::markup(body)}}),
        encoding);
}

void writeHtml(const QString &path, const QString &html, const PageEncoding &encoding) {
    if (encoding.isUtf16) {
        // The byte order mark in front tells a reader that UTF-16LE follows.
        QStringEncoder encode(QStringConverter::Utf16LE, QStringConverter::Flag::WriteBom);
        writeWholeFile(path, encode(html));
    } else {
        writeWholeFile(path, toCodePage1250(html));
    }
}

QString temporaryPage(const QString &form, int number, int page) {
    constexpr int digits = 4; // longer numbers are cut, and so share their files
    const QString name = u"%1%2%3.htm"_s.arg(form, FillZero(QString::number(number), digits)).arg(page);
    return systemPath(MainVar::mainTempDirectory + u'\\' + name);
}

PageValues shades() {
    using namespace MainVar;
    // The shades are copied at the call: a page built earlier keeps the old ones.
    return {
        {u"table", HBkTable}, {u"light", HBkLightCell}, {u"normal", HBkNormalCell}, {u"dark", HBkDarkCell}};
}

QString MyTimeToStr(TimeKind kind, TDateTime Time) {
    // Exactly 0 counts as no time, so an empty total prints as dashes too.
    if (Time == 0)
        return u"<nobr>--:--</nobr>"_s;
    constexpr int leastDigit = -8; // a sum of days may fall short of a whole one by that
    // In a total, whole days become hours: 1.5 is one day and 12 hours, printed as "36:00". As a
    // time of day, 1.5 prints as "12:00", and clockText relies on that.
    const int days = kind == TimeKind::total ? int(MyRound(Time, leastDigit)) : 0;
    const TimeParts time = decodeTime(Time);
    return u"%1:%2"_s.arg(time.hour + 24 * days, 2, 10, '0'_L1).arg(time.minute, 2, 10, '0'_L1);
}

// A whole day more, which isn't shown, tells midnight from no time at all.
PageValue clockText(const std::optional<TDateTime> &time) {
    return PageValue::markup(MyTimeToStr(TimeKind::ofDay, time ? 1 + *time : 0));
}

QString GetPracName() {
    const QString identifier = asUserMaySee(PDM->PracownikT[u"Identyfikator"]);
    const QString name = asUserMaySee(PDM->PracownikT[u"Nazwisko_Imie"]);
    // Both texts go in at one pass, so a "%2" within a name stays as it is.
    return identifier.isEmpty() ? name : u"%1 (%2)"_s.arg(name, identifier);
}

QString monthHeading(int month, int year) { return u"%1 %2"_s.arg(monthName(month)).arg(year); }
