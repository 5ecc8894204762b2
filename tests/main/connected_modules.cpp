/*
 * Builds and clears the global state that the tests of the data modules stand on. SetUp fills the
 * settings in MainVar before it creates the modules and connects to the common database, with the
 * installation's folder as the server. connectCompany adds a firm's database on top, and TearDown
 * undoes it all.
 */
#include "main/connected_modules.h"

#include "foundation/dates/date_settings.h"
#include "platform/system/machine.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

void ConnectedModules::SetUp() {
    mainDLL = true;
    mainDLLName = mainApplicationExeName = programFile();
    mainApplicationDataDir = installation.folder() + u'/';
    mainMainIni = u"Dididiz.ini"_s;
    mainDatabaseKind = 1;
    mainSQLServer = installation.folder();
    mainSQLDatabase = Installation::prefix.toString();
    mainCurDate = today();
    SetDefaultDateFormat(); // row checksums hold dates as text
    mainModule.emplace();
    rightsModule.emplace();
    ASSERT_TRUE(DM->ConnectBinToSQLServer()) << mainDatabaseError.toStdString();
}

void ConnectedModules::TearDown() {
    // The modules go in the reverse order of their creation, and before the globals they work with
    // are reset.
    rightsModule.reset();
    mainModule.reset();
    // Globals outlive the fixture, so a value left here would reach the next test.
    mainUserIde = mainUserRights = mainFirmaIde = 0;
    UseStoredProc = NoCreate = mainErrorInBinTables = false;
    for (QString *text :
         {&mainUserName, &mainFirmIdSection, &mainLastError, &mainLastInfo, &mainDatabaseError})
        text->clear();
}

void ConnectedModules::connectCompany(int firm) {
    mainFirmaIde = firm;
    mainFirmIdSection = u"Firma_%1"_s.arg(firm);
    DM->FirmT->ForceReopen();
    ASSERT_TRUE(DM->FirmT->Locate(u"X_I"_s, firm));
    ASSERT_TRUE(DM->ConnectDaneXToSQLServer(firm)) << mainDatabaseError.toStdString();
}

QStringList ConnectedModules::rowsOf(const QString &select, bool common) {
    QStringList rows;
    for (auto query = ParseSQL(select, common, 60); !query->Eof(); query->Next()) {
        QStringList values;
        for (const TField *field : query->Fields())
            values += field->AsString();
        rows += values.join(u'|');
    }
    return rows;
}

// Catches only Exception and what derives from it; anything else passes through to the caller.
QString failureOf(const std::function<void()> &work) {
    try {
        work();
        return {};
    } catch (const Exception &error) {
        return error.message();
    }
}
