#include "documents/catalogue/built_in_document.h"

#include "documents/catalogue/template_body.h"
#include "documents/documents_module.h"
#include "documents/engine/open_tables.h"
#include "documents/engine/tag_modifiers.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "main/data.h"
#include "payroll/pay_list_module.h"
#include "personnel/personal_data/person_rows.h"
#include "personnel/personnel_module.h"
#include "tables/record_masters.h"
#include "tables/table_walk.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

std::map<int, DocumentContent> &contents() {
    static std::map<int, DocumentContent> all;
    return all;
}

// The document's own values come from the firm that the common tags name.
void atFirmOfEmployer(const std::function<void()> &setValues) {
    const std::optional<int> firm = firmOfEmployer();
    if (!firm || DM->FirmT[u"X_I"].AsInteger() == *firm)
        return setValues();
    const TableWalk firms(*DM->FirmT, {.detailsFollow = true});
    DM->FirmT->Locate(u"X_I"_s, *firm);
    setValues();
}

} // namespace

DocumentContent::Registration::Registration(DocumentContent content) {
    contents().emplace(content.document, std::move(content));
}

const DocumentContent *DocumentContent::of(int document) {
    const auto found = contents().find(document);
    return found == contents().end() ? nullptr : &found->second;
}

BuiltInDocument::BuiltInDocument(const DocumentForm &form, const DocumentContent &content)
    : TRML(form.number, form.name.toString(), form.suffix.toString(), pageSettings(form.layout),
           form.title.toString()),
      form(form), content(content) {
    CommonTagsCollection = RmlDM->DataCollection;
}

void openPersonalData(BuiltInDocument &) { openWithMasters(*PDM->PracDaneT); }

void withDetailsOfEmployee(const std::function<void()> &setValues) {
    withDetailsFollowing(*PDM->PracownikT, setValues);
}

void goToEmployeeOf(RADOTable &contract) {
    openWithMasters(contract);
    const int employee = contract[u"X_IPracownik"].AsInteger();
    if (!contract.IsEmpty() && PDM->PracownikT[u"X_I"].AsInteger() != employee)
        PDM->PracownikT->Locate(u"X_I"_s, employee);
}

bool atEmployment(int employment, const std::function<void()> &setValues) {
    RADOTable &employees = *PDM->PracownikT, &employments = *PDM->ZatrT;
    openWithMasters(employments);
    bool found = employments[u"X_I"].AsInteger() == employment &&
                 employments[u"X_IPracownik"].AsInteger() == employees[u"X_I"].AsInteger();
    if (found)
        setValues();
    else // his personal data must come along
        withDetailsFollowing(employees, [&] { found = atRecord(employments, employment, setValues); });
    return found;
}

void goToEmployeeOfPosition(const std::function<void()> &setValues) {
    const TDataSet &position = *LDM->PozListT;
    if (!position.Active() || position.IsEmpty() || position.State() == TDataSetState::Insert)
        throw Exception(u"Nie wybrano pozycji listy płac"_s);
    if (!atEmployment(position[u"X_IZatrudnienie"].AsInteger(), setValues))
        throw Exception(u"Nie znaleziono zatrudnienia, którego dotyczy pozycja listy płac"_s);
}

void BuiltInDocument::AddBody() {
    Lines += withPageStyle(content.body ? withBlocks(content.body())
                                        : templateBody(content.sameBodyAs ? content.sameBodyAs : Ide),
                           stdCfg);
}

void BuiltInDocument::DeclareTags() {
    AddTag(u"#HTMLTitle#"_s, u"Tytuł pliku HTML"_s);
    AddTag(u"#TytułDokumentu#"_s, u"Tytuł dokumentu"_s);
    AddTag(u"#AktualnaData#"_s);
    for (const DocumentContent::Tag &tag : content.tags)
        AddTag(tag.name.toString(), tag.description.toString());
}

void BuiltInDocument::SetTagsValues() {
    withRowsOfEmployee([this] {
        if (content.around)
            content.around([this] { setValues(); });
        else
            setValues();
    });
}

void BuiltInDocument::setValues() {
    if (content.prepare)
        content.prepare(*this);
    atFirmOfEmployer([this] {
        TRML::SetTagsValues();
        if (RmlDM->SetCommonValues)
            RmlDM->SetCommonValues(Lines, CommonTagsCollection);
        SetTagValue(u"#HTMLTitle#"_s,
                    Lib::PLUpperCase(Nazwa) + u' ' + PDM->PracownikT[u"Nazwisko_Imie"].AsString());
        setDate(u"#AktualnaData#", MainVar::mainCurDate);
        if (Tags.contains(printPesel.toString()))
            setFlag(printPesel, DM->FirmT[u"DrukPesel"].AsBoolean());
        if (content.fill)
            content.fill(*this);
    });
}

void BuiltInDocument::setDate(QStringView tag, TDateTime date) { set(tag, dateText(date)); }

void BuiltInDocument::setAmount(QStringView tag, Money amount) { set(tag, currencyText(amount)); }

void BuiltInDocument::setFlag(QStringView tag, bool holds) { set(tag, MyLib::BoolToStr(holds)); }

void BuiltInDocument::setMark(QStringView tag, bool isMarked) {
    set(tag, TagText::markup(isMarked ? u"#X#"_s : u"#˙#"_s));
}
