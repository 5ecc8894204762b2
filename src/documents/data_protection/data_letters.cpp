#include "documents/data_protection/data_letters.h"

#include "documents/engine/html.h"
#include "foundation/my_lib_text.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

QString row(QStringView label, const QString &value) {
    return u"<tr><td width=50%>#SON#%1#SOF#</td><td>%2</td></tr>"_s.arg(label, value);
}

QString stampRows(QStringView label, const DataStamp &stamp) {
    return stamp.moment > 0 ? row(label, dateTimeToStr(stamp.moment)) + row(u"Użytkownik", html(stamp.user))
                            : QString();
}

} // namespace

QString letterRows(std::span<const DataLetter> letters, QStringView partyLabel) {
    if (letters.empty())
        return u"<tr><td colspan=2>brak danych</td></tr>"_s;
    QString blocks;
    for (const DataLetter &letter : letters) // each stays whole at a page's end
        blocks += u"<tbody style=\"break-inside: avoid\">"_s +
                  (blocks.isEmpty() ? QString() : u"<tr><td colspan=2><hr></td></tr>"_s) +
                  row(u"Nazwa pisma", u"<b>%1</b>"_s.arg(html(letter.title.trimmed()))) +
                  row(partyLabel, html(letter.party.trimmed())) +
                  row(u"Data", letter.date > 0 ? dateToStr(letter.date) : u"brak"_s) +
                  row(u"Zgoda pracownika", MyLib::BoolToStr(letter.isAgreedTo)) +
                  stampRows(u"Data pierwszego wprowadzenia", letter.entered) +
                  stampRows(u"Data ostatniej modyfikacji", letter.changed) + u"</tbody>"_s;
    return blocks;
}
