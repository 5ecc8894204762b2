// What an employee and his superior agree on about a day of the work card: a private way out, overtime, and
// time off for it. They are about the current row of "WNIOSKI KARTY PRACY".

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/open_tables.h"
#include "foundation/lib_general.h"
#include "platform/ado/ado_query.h"
#include "tables/row_by_key.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView dayOfRequest = u"#DataWniosku#";

constexpr std::pair<int, QStringView> titles[] = {
    {160, u"WNIOSEK O WYJŚCIE PRYWATNE"},
    {161, u"POLECENIE WYKONANIA PRACY W GODZINACH NADLICZBOWYCH"},
    {162, u"WNIOSEK O WYKORZYSTANIE CZASU WOLNEGO ZA PRACĘ W GODZINACH NADLICZBOWYCH"},
};

// The table of requests follows no other, and others may have written what it shows. So the server tells
// whose card and which month a request belongs to.
std::unique_ptr<TADOQuery> cardOfRequest() {
    return rowByKey(u"SELECT [X_I_HISTORII], [ROK], [MIESIAC] FROM NKART_PR WITH (NOLOCK)"_s,
                    dtmTabele->tblKPWnioski[u"X_I_KARTY"].AsInteger());
}

void aboutWhoseRequestItIs(const std::function<void()> &setValues) {
    openWithMasters(*dtmTabele->tblKPWnioski);
    const auto card = cardOfRequest();
    if (card->IsEmpty() || !atEmployment((*card)[u"X_I_HISTORII"].AsInteger(), setValues))
        Lib::RaiseException(u"Nie wybrano wniosku"_s);
}

void fillCardRequest(BuiltInDocument &document) {
    const QString title =
        std::ranges::find(titles, document.Ide, &std::pair<int, QStringView>::first)->second.toString();
    document.set(u"#HTMLTitle#", title, {});
    document.set(u"#TytułDokumentu#", title, {});
    const auto card = cardOfRequest();
    document.setDate(dayOfRequest, encodeDate((*card)[u"ROK"].AsInteger(), (*card)[u"MIESIAC"].AsInteger(),
                                              dtmTabele->tblKPWnioski[u"DZIEN"].AsInteger()));
}

DocumentContent cardRequest(int document) {
    return {.document = document,
            .tags = {{dayOfRequest}},
            .fill = fillCardRequest,
            .around = aboutWhoseRequestItIs};
}

const DocumentContent::Registration privateWayOut{cardRequest(160)};
const DocumentContent::Registration overtimeOrder{cardRequest(161)};
const DocumentContent::Registration timeOffForOvertime{cardRequest(162)};

} // namespace
