#include "personnel/insurance/deregistrations.h"

#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/insurance/insurer_documents.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

void withdrawDocumentOf(int contract) {
    const std::vector<ZusDocument> documents = insurerDocuments();
    const auto own = std::ranges::find(documents, contract, &ZusDocument::contract);
    if (own == documents.end() || contract == 0)
        return;
    const auto next = own + 1;
    const bool continues = own->kind == zusZWUA && own != documents.begin() && next != documents.end() &&
                           next->kind == zusZUA && next->contract > 0 && !next->isSent &&
                           next->title == (own - 1)->title;
    PDM->deleteRegistrationOf(contract);
    if (continues)
        PDM->deleteRegistrationOf(next->contract);
}

void registerNextEmployment(TDateTime end) {
    const auto contracts =
        selectRows(u"SELECT TOP 1 [X_I], [Kod_tytulu_ubezpieczenia], [Data_rozpoczecia_pracy] FROM UMPRACA "
                   u"WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND %1 AND [Typ_umowy]=:Contract "
                   u"AND [Data_rozpoczecia_pracy]>:End ORDER BY [Data_rozpoczecia_pracy], [X_I]"_s.arg(
                       approvedContracts),
                   {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()},
                    {u"Contract"_s, int(tuUmowa)},
                    {u"End"_s, Variant::dateTime(end)}});
    if (const TDataSet &next = *contracts; !next.IsEmpty())
        PDM->ZUSTDoRegister(next[u"Kod_tytulu_ubezpieczenia"].AsString(),
                            next[u"Data_rozpoczecia_pracy"].AsDateTime(), next[u"X_I"].AsInteger(), true,
                            false);
}

void deregisterWhereOthersEnd() {
    const TDateTime begin = PDM->ZatrT[u"Od"].AsDateTime(), end = PDM->ZatrT[u"Do"].AsDateTime();
    const auto terminations =
        selectRows(u"SELECT [X_I], [Kod_tytulu_ubezpieczenia], [KodWyrejestr], [Data_zakonczenia_pracy] FROM "
                   u"UMPRACA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [X_IAktZatrudnienie]<>:Own AND "
                   u"%1 AND [Typ_umowy]=:Termination AND [Data_zakonczenia_pracy]>=:Begin ORDER BY "
                   u"[Data_zakonczenia_pracy], [X_I]"_s.arg(approvedContracts),
                   {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()},
                    {u"Own"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                    {u"Termination"_s, int(tuZakonczenie)},
                    {u"Begin"_s, Variant::dateTime(begin)}});
    for (const TDataSet &termination : terminations) {
        const int ide = termination[u"X_I"].AsInteger();
        const TDateTime last = termination[u"Data_zakonczenia_pracy"].AsDateTime();
        const std::vector<ZusDocument> documents = insurerDocuments();
        const auto made = std::ranges::find(documents, ide, &ZusDocument::contract);
        if (const bool goesOn = begin != 0 && begin <= last && (end == 0 || end > last); goesOn) {
            if (made != documents.end() && !made->isSent)
                withdrawDocumentOf(ide);
        } else if (made == documents.end() &&
                   PDM->ZUSTDoUnregister(termination[u"Kod_tytulu_ubezpieczenia"].AsString(), last + 1, ide,
                                         termination[u"KodWyrejestr"].AsInteger())) {
            registerNextEmployment(last);
        }
    }
}
