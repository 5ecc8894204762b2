#include "personnel/civil_contracts/contract_numbers.h"

#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

NumberedDocuments contractsIn(RADOTable &table) {
    return {.table = table,
            .registers = u"RejestrUZ",
            .day = u"Data_zawarcia_umowy",
            .text = u"Numer",
            .employee = u"JOIN PRACOWNK B ON A.[X_IPracownik]=B.[X_I]"_s};
}

} // namespace

ContractNumbers::ContractNumbers()
    : employment(contractsIn(*UmPracaT)), mandates(contractsIn(*UmZlecT)),
      specificWork(contractsIn(*UmDzieloT)) {
    for (const ModuleTable table : {UmPracaT, UmZlecT, UmDzieloT}) {
        DocumentNumbers &numbers = numbersOf(*table);
        table[u"X_IRejestr"].OnChange = [&numbers](TField &) {
            if (!PDM->isCopyingBaseContract())
                numbers.FirstAndLastNr();
        };
        table[u"X_Nr"].OnChange = [&numbers](TField &) {
            if (!PDM->isCopyingBaseContract())
                numbers.writeAsText();
        };
    }
}

DocumentNumbers &ContractNumbers::numbersOf(const RADOTable &contracts) {
    return &contracts == &*UmPracaT ? employment : &contracts == &*UmZlecT ? mandates : specificWork;
}
