#include "hr/transfers/transfer_kinds.h"

#include "foundation/lib_general.h"
#include "hr/tables/transfer_codes.h"
#include "hr/transfers_module.h"
#include "payroll/definition_tables.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView predefinedKinds[] = {u"ZUS", u"PIT", u"Ręczny", u"Wypłata", u"Komornik", u"PPK"};

SqlParameters predefinedKind(int number) {
    return {{u"Nazwa"_s, predefinedKinds[number - 1].toString()},
            {u"X_IPredefined"_s, number},
            {u"Laczyc_przelewy"_s, false},
            {u"Tag"_s, 0}};
}

} // namespace

TransferKinds::TransferKinds() {
    RodzPrzelT->BeforeOpen = [this](TDataSet &) { placeDefinitions(*RodzPrzelT); };
    RodzPrzelT->AfterOpen = handler(this, &TransferKinds::storePredefinedKinds);
    RodzPrzelT->OnNewRecord = newRow(
        {.usually =
             [](TDataSet &kind) {
                 kind[u"Laczyc_przelewy"].SetAsBoolean(false);
                 kind[u"Rodz_rach"].SetAsInteger(int(CreditedAccount::other));
             },
         .always = [](TDataSet &kind) { kind[u"X_IPredefined"].SetAsInteger(TransferKind::ofUsers); }});
    RodzPrzelT->BeforePost = [](TDataSet &kind) {
        if (kind[u"Nazwa_pola"].AsString().isEmpty())
            Lib::RaiseException(u"Nieokreślone POLE"_s);
    };
    RodzPrzelT->BeforeDelete = [](TDataSet &kind) {
        if (kind[u"X_IPredefined"].AsInteger() <= TransferKind::lastPredefined)
            Lib::RaiseException(u"Nie możesz usunąć predefiniowanego rodzaju przelewu"_s);
    };
    RodzPrzelT->AfterPost = RodzPrzelT->AfterDelete = handler(this, &TransferKinds::kindsChanged);
}

// PPK came later than the others, so a table that has those may lack it.
void TransferKinds::storePredefinedKinds() {
    storeFirstRows(*RodzPrzelT, TransferKind::bailiff, predefinedKind);
    if (RodzPrzelT->PermissionDeny() ||
        findValue(databaseOf(*RodzPrzelT), u"select [X_I] from RODZPRZE where [X_IPredefined]=:Kind"_s,
                  {{u"Kind"_s, int(TransferKind::ppk)}}))
        return;
    insertUnstamped(*RodzPrzelT, predefinedKind(TransferKind::ppk));
    showChanges(*RodzPrzelT);
}

void TransferKinds::kindsChanged() {
    PrzDM->UpdatePrzelewTree();
    PrzDM->NPrzelewTModified = true;
}
