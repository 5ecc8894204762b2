#include "documents/contracts/contract_document.h"

#include "documents/contracts/contract_components.h"
#include "documents/contracts/contract_wording.h"
#include "documents/engine/open_tables.h"
#include "payroll/pay_component_module.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

std::vector<DocumentContent::Tag> contractTags(std::initializer_list<DocumentContent::Tag> own) {
    std::vector<DocumentContent::Tag> tags = {{u"#Okres#", u"Rodzaj umowy"},
                                              {u"#WymiarCzasuPracy#"},
                                              {u"#WymiarCzasuPracy_1#"},
                                              {u"#SkładnikiWynagrodzenia#"}};
    tags.insert(tags.end(), own);
    return tags;
}

void prepareContract(BuiltInDocument &) {
    goToEmployeeOf(*PDM->UmPracaT);
    MmDM->lookForChangedDefinitions();
}

QString currentContractKind() {
    const TField &kind = PDM->UmPracaT[u"Rodzaj_umowy"];
    return kind.IsNull() ? QString() : contractKindText(kind.AsInteger());
}

void setContractTags(BuiltInDocument &document) {
    document.set(u"#Okres#", currentContractKind());
    document.set(u"#WymiarCzasuPracy#", PDM->WymiarCzasuPracy(0, 0, etoStandard, wcpUmowa, true));
    document.set(u"#WymiarCzasuPracy_1#", PDM->WymiarCzasuPracy(0, 0, etoWords, wcpUmowa, true));
    document.set(u"#SkładnikiWynagrodzenia#", ListaSkladnikowUmowy());
}

void setFullTime(BuiltInDocument &document) {
    const RADOTable &contract = *PDM->UmPracaT;
    document.setFlag(fullTime, contract[u"Etat_mianownik"].AsFloat() == contract[u"Etat_licznik"].AsFloat());
}

void setEmployeesForms(BuiltInDocument &document) {
    openWithMasters(*PDM->PracDaneT);
    constexpr int woman = 0;
    const bool isWoman = PDM->PracDaneT[u"Plec"].AsInteger() == woman;
    document.set(u"#Zapoznalem#", isWoman ? u"zapoznałam"_s : u"zapoznałem"_s);
    document.set(u"#Zatrudnionym#", isWoman ? u"zatrudnioną"_s : u"zatrudnionym"_s);
}
