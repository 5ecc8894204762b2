#include "personnel/pay_answers/contract_snapshot.h"

#include "personnel/contracts/contract_kinds.h"

#include <algorithm>

const ContractSnapshot::PayItem *ContractSnapshot::item(int component) const {
    const auto found = std::ranges::find(items, component, &PayItem::component);
    return found == items.end() ? nullptr : &*found;
}

double ContractSnapshot::attribute(int contractItem) const {
    // clang-format off
    switch (contractItem) {
    case ContractItem::fraction: return fraction();
    case ContractItem::fractionNumerator: return EtatLicznik;
    case ContractItem::fractionDenominator: return EtatMianownik;
    case ContractItem::teacherGrade: return StopienAwansuZawodowego;
    case ContractItem::contractKind: return RodzajUmowy;
    case ContractItem::employeeKind: return RodzajPracow;
    case ContractItem::gradeCategory: return KategoriaZaszer;
    case ContractItem::bridgingPension: return FEP;
    case ContractItem::firstJob: return PierwszaPraca;
    case ContractItem::currency: return Waluta;
    case ContractItem::noSickPayContinuation: return NieKontChor;
    default: return 0;
    }
    // clang-format on
}

std::vector<CoveredDays> contractsInForce(std::span<const ContractSnapshot> chain, TDateTime from,
                                          TDateTime to) {
    std::vector<CoveredDays> found;
    for (auto row = chain.rbegin(); row != chain.rend(); ++row) {
        const bool open = keepsNoEnd(row->RodzajUmowy);
        const TDateTime end = row->OkresDo != 0 ? row->OkresDo : open ? to : row->endOfWork;
        if ((!open && !isFixedTerm(row->RodzajUmowy)) || end == 0 || end < from || row->OkresOd > to)
            continue;
        if (const TDateTime start = std::max(row->OkresOd, from); found.empty() || start < found.back().from)
            found.push_back({&*row, start, std::min(end, to)});
    }
    return found;
}
