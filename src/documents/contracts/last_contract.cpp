#include "documents/contracts/last_contract.h"

#include "documents/engine/open_tables.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

// New terms that were to begin after the end never applied.
int lastContractInForce(RADOTable &contracts) {
    const DetailRows rows(contracts, u"OkresOd, X_I"_s);
    const auto isApproved = [](const DetailRows::Row &row) {
        return row[u"Status"].toInt() == statusApproved;
    };
    const auto *last = rows.last(isApproved);
    const TDateTime end = last ? (*last)[u"Data_zakonczenia_pracy"].toDateTime() : 0;
    if (end != 0)
        last = rows.last([&](const DetailRows::Row &row) {
            return isApproved(row) &&
                   (row[u"OkresOd"].toDateTime() <= end || row[u"OkresDo"].toDateTime() == end);
        });
    return last ? (*last)[u"X_I"].toInt() : 0;
}

} // namespace

void withLastContract(const std::function<void()> &setValues) {
    RADOTable &contracts = *PDM->UmPracaT;
    openWithMasters(contracts);
    if (contracts.Editing()) // it is printed as it stands: a move would store it
        return setValues();
    const TableWalk walk(contracts, {.order = u"X_IAktZatrudnienie;OkresOd;X_I"_s, .detailsFollow = true});
    contracts.Last();
    setValues();
}

void withLastApprovedContract(const std::function<void()> &setValues) {
    RADOTable &contracts = *PDM->UmPracaT;
    openWithMasters(contracts);
    if (contracts.Editing())
        return setValues();
    const TableWalk walk(contracts, {.detailsFollow = true});
    if (const int last = lastContractInForce(contracts))
        contracts.Locate(u"X_I"_s, last);
    setValues();
}
