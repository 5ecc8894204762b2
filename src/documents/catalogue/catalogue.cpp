#include "documents/catalogue/catalogue.h"

#include "documents/catalogue/built_in_document.h"
#include "documents/catalogue/category_sources.h"
#include "documents/documents_module.h"
#include "documents/values/common_values.h"
#include "documents/values/gendered_words.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"
#include "tables/rows_by_sql.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Menus offer no loop over these.
constexpr ctOps withoutLoop[] = {
    ctListaSkl,          ctListaSys,     ctZasw,    ctUmPracaSkladWz, ctUmPracaSkladWw, ctUmZlecRaty,
    ctUmZlecRozliczenie, ctUmDzieloRaty, ctOddzial, ctDzial,          ctZespol};

void registerCategories() {
    RmlDM->AddToCollection(ctMainMenu, {ctlDoc});
    for (const CategorySource &category : categorySources()) {
        const ctOps mode = category.mode;
        if (!MainVar::mainExDzial && (mode == ctOddzial || mode == ctZespol))
            continue; // the firm has no branches and teams
        RmlDM->AddToCollection(mode, {ctlData});
        if (!std::ranges::count(withoutLoop, mode))
            RmlDM->AddToCollection(mode, {ctlDoc});
    }
}

// Tags whose values are computed: see the common values of documents.
void DeclareFixedCommonTags() {
    for (const GenderedWord &word : employeeWords())
        RmlDM->NewCommonTag(word.tag(ctPracDane));
    for (const GenderedWord &word : representativeWords())
        RmlDM->NewCommonTag(word.tag(ctFirma));
    for (const QStringView name :
         {u"A_AdresZamieszkania", u"A_AdresZameldowania", u"A_AdresKorespondencyjny", u"UP_N_Zawód",
          u"UP_N_Stanowisko", u"UP_N_Rodzaj_pracy", u"ZSW_Miesiąc", u"ZSW_Rok", u"F_LogoFirmy", u"F_BrakLogo",
          u"F_AdresSiedziby", u"PZL_Skladniki_listy_nazwa", u"PZL_Skladniki_listy_wartość",
          u"PZL_Skladniki_listy_suma"})
        RmlDM->NewCommonTag(u"#%1#"_s.arg(name));
    RmlDM->NewCommonTag(u"#UP_RodzajPracy/Stanowisko#"_s, {}, false);
}

QStringList payComponentNames() {
    DM->MakeLocalTable(*MmDM->SkladnikT);
    QStringList names;
    for (const TDataSet &row :
         selectRows(databaseOf(*MmDM->SkladnikT), u"SELECT [Nazwa] FROM SKLADNIK WITH (NOLOCK)"_s))
        names += row.Fields().front()->AsString();
    return names;
}

// A closed table has no fields of the system's and the users' own yet. No row is read for them.
void declareFields(ctOps mode, RADOTable &table) {
    if (!table.Active()) {
        table.AddSystemFields();
        table._AddUserFields({});
    }
    RmlDM->PrepareCommonTagsFromFields(mode, table);
}

void declareCommonTags() {
    DeclareFixedCommonTags();
    const QStringList components = payComponentNames();
    for (const CategorySource &category : categorySources())
        switch (category.source) {
        case TagSource::fields:
            declareFields(category.mode, category.table());
            break;
        case TagSource::payComponents:
            for (const QString &name : components)
                RmlDM->NewCommonTag(commonTagName(category.mode, name));
            break;
        case TagSource::systemFields:
            for (int field = 1; field <= SysField::count; ++field)
                RmlDM->NewCommonTag(systemFieldTagName(category.mode, field));
            break;
        case TagSource::numbers:
            RmlDM->PrepareCommonTagsFromNothing(category.mode);
        }
}

// They take their names in the menus too.
void declareUserTables() {
    for (const UserTableCategory &category : userTableCategories()) {
        RmlDM->AddToCollection(category.mode, {ctlDoc, ctlData});
        CategoryTable()[category.mode].description = category.name;
        declareFields(category.mode, category.table);
    }
}

} // namespace

QString systemFieldTagName(ctOps mode, int field) {
    QString name = systemField(field).origin;
    name.replace(u'#', u'_');
    return commonTagName(mode, mode == ctZasw ? u"SYS_"_s + name : name);
}

void createCatalogue() {
    RmlDM->forgetDocuments(); // what an earlier call made of another firm's tables
    RmlDM->SetCommonValues = SetCommonValues;
    registerCategories();
    declareUserTables();
    declareCommonTags();
    for (const DocumentForm &form : documentForms())
        if (const DocumentContent *content = DocumentContent::of(form.number))
            RmlDM->Add(TRML::Create<BuiltInDocument>(form, *content));
}
