#include "main/system_tables.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "main/script_file.h"
#include "platform/system/machine.h"
#include "tables/description/create_sql.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr QStringView languages[] = {u"EN", u"DE", u"FR", u"RU", u"CZ"}; // from 1

QString codeOf(quint8 language) {
    return language >= 1 && language <= std::size(languages) ? languages[language - 1].toString() : QString();
}

void upgradeCounters(RADOTable &table, bool force) {
    table.CreateTable(force);
    upkeep::addIndexes(table);
    if (upkeep::isTooShort(table, u"X_TABLENAME"))
        upkeep::withoutIndexes(table, [&] { upkeep::retype(table, u"X_TABLENAME"); });
    table.DropSystemFields();
}

void makeAnew(RADOTable &table) {
    table.Close();
    table.DropTable();
    table._ExecSQL(tables::createWithRows(*tables::findTable(table.TableName)));
}

const QString keptColumns = u"[FORMNAME],[CONTROLNAME],[ORIGIN],[NATIVE],[CHANGED],[GOOGLED]"_s;

void setAsideTranslations(const QString &table) {
    changeRows(
        commonDatabase,
        u"INSERT INTO LANGINIT_TEMP (%1) SELECT %1 FROM %2 WHERE [CHANGED]=True OR [GOOGLED]=True"_s.arg(
            keptColumns, table));
}

void takeBackTranslations(const QString &table) {
    const QString samePlace = u"ISNULL(N.[FORMNAME],'')=ISNULL(K.[FORMNAME],'') AND "
                              u"ISNULL(N.[CONTROLNAME],'')=ISNULL(K.[CONTROLNAME],'')"_s;
    changeRows(commonDatabase,
               u"UPDATE N SET [ORIGIN]=K.[ORIGIN], [NATIVE]=K.[NATIVE], [CHANGED]=K.[CHANGED], [GOOGLED]=0 "
               u"FROM %1 N JOIN LANGINIT_TEMP K ON %2 WHERE K.[GOOGLED]=0"_s.arg(table, samePlace));
    changeRows(commonDatabase,
               u"INSERT INTO %1 (%2) SELECT %2 FROM LANGINIT_TEMP K "
               u"WHERE NOT EXISTS (SELECT 1 FROM %1 N WHERE %3)"_s.arg(table, keptColumns, samePlace));
}

} // namespace

SystemTables::SystemTables() {
    HighT->BeforeOpen = [this](TDataSet &) {
        HighT->PFilter = u"[X_TABLENAME]=:TableName AND [X_IREC]=:IRec AND [X_FIRMIDE]=:FirmIde AND "
                         u"[X_USERIDE]=%1"_s.arg(mainUserIde);
    };
}

void SystemTables::CreateNewTables() {
    upgradeCounters(*VerT, true);
    upgradeCounters(*RefT, false);
    LabelInitT->CreateTable(false);
    MenuInitT->CreateTable(false);
    upkeep::addColumns(*MenuInitT);
    upkeep::widen(*MenuInitT, u"CAPTION");
    DBEditInitT->CreateTable(false);
    HighT->CreateTable(false);
    upkeep::addIndexes(*HighT);
    HighT->DropSystemFields();
    upgradeControls();
    for (RADOTable *table : {V_ControlsT, UserTriggersT, UserExportsT, UserActionsT, PozUserActsT,
                             UserColAttrT, ComboInitT, LFRegT})
        table->CreateTable(false);
    LFRegT->DropSystemFields();
    for (quint8 language = 1; language <= std::size(languages); ++language)
        if (language == mainLanguageIde || DM->ReadProgramIniBool(u"Language"_s, codeOf(language), false))
            CreateNewTables_LangInit(language);
}

void SystemTables::upgradeControls() {
    ControlsT->CreateTable(false);
    upkeep::addColumns(*ControlsT, {u"Order", u"Text", u"Ext", u"_Visible", u"W_Visible", u"W_L", u"W_T",
                                    u"W_W", u"W_H", u"W_Parent", u"Modul"});
    upkeep::widen(*ControlsT, u"Name");
    upkeep::widen(*ControlsT, u"Caption");
    if (upkeep::addColumn(*ControlsT, u"W_Order"))
        changeRows(
            commonDatabase,
            u"UPDATE CONTROLS SET [W_Visible]=[New]-1, [W_L]=0, [W_T]=0, [W_W]=0, [W_H]=0, [W_Parent]='' "_s);
}

bool SystemTables::chooseLanguage(quint8 LanguageIde) {
    if (codeOf(LanguageIde).isEmpty())
        return false;
    LangInitT->Close();
    LangInitT->TableName = u"LANGINIT_"_s + codeOf(LanguageIde);
    return true;
}

void SystemTables::CreateNewTables_LangInit(quint8 LanguageIde) {
    if (!chooseLanguage(LanguageIde))
        return;
    LangInitT->CreateTable(false);
    if (upkeep::isTooShort(*LangInitT, u"CONTROLNAME"))
        upkeep::withoutIndexes(*LangInitT, [this] { upkeep::retype(*LangInitT, u"CONTROLNAME"); });
    upkeep::addColumns(*LangInitT);
    upkeep::addIndexes(*LangInitT);
}

void SystemTables::readTranslations() {
    for (size_t language = 1; language <= std::size(languages); ++language)
        CreateLangTable(quint8(language));
}

void SystemTables::CreateLangTable(quint8 LanguageIde) {
    // Where no table may be made, the old one must not be dropped either.
    if (NoCreate || codeOf(LanguageIde).isEmpty())
        return;
    const auto script = scriptBeside(programFile(), u"ln_%1.sql"_s.arg(codeOf(LanguageIde).toLower()));
    if (!script)
        return;
    CreateNewTables_LangInit(LanguageIde);
    LangInitT->CreateTable(true);
    makeAnew(*TempLangInitT);
    setAsideTranslations(LangInitT->TableName);
    makeAnew(*LangInitT);
    try {
        mainBinConnection->Execute(*script);
    } catch (const Exception &error) {
        ErrorMsg(error.message());
    }
    takeBackTranslations(LangInitT->TableName);
    TempLangInitT->DropTable();
}
