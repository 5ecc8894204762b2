#include "hr/organisation/organisation_units.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "personnel/organisation/unit_posts.h"
#include "personnel/personnel_module.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

OrganisationUnits::OrganisationUnits() {
    bindLevel({.level = branchLevel,
               .units = *OddzialT,
               .lookup = *LkOddzialT,
               .details = {SK_OddzialT, ST_OddzialT},
               .treeColumn = u"X_IDOD"});
    bindLevel({.level = teamLevel,
               .units = *ZespolT,
               .lookup = *LkZespolT,
               .details = {SK_ZespolT, ST_ZespolT},
               .treeColumn = u"X_IDZE"});
    bindLevel(
        {.level = unitLevel, .units = *JednostkaT, .lookup = *LkJednostkaT, .details = {SK_JednostkaT}});
    OddzialT->OnNewRecord =
        newRow({.usually = [](TDataSet &branch) { branch[u"X_I_Kraj"].SetValue(DM->ideOfPoland()); },
                .always = OddzialT->OnNewRecord}); // as for every unit
    TreeT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*TreeT); };
    bindStaffing();
}

void OrganisationUnits::bindStaffing() {
    bindPosts({.level = branchLevel,
               .posts = *ST_OddzialT,
               .units = *OddzialT,
               .isProtected =
                   [this] {
                       return ST_OddzialTAbortEditOrDelete &&
                              (ST_OddzialT[u"X_IDzialu"].AsInteger() > 0 ||
                               ST_OddzialT[u"X_IZespolu"].AsInteger() > 0 || !PDM->GetVacat(*ST_OddzialT));
                   },
               .beforePost = {}});
    bindPosts({.level = teamLevel,
               .posts = *ST_ZespolT,
               .units = *ZespolT,
               .isProtected = [this] { return !PDM->GetVacat(*ST_ZespolT); },
               .beforePost =
                   [this] {
                       ST_ZespolT[u"X_IOddzialu"].SetAsInteger(ST_ZespolT[u"X_IOddzialu2"].AsInteger());
                       ST_ZespolT[u"X_IDzialu"].SetAsInteger(ST_ZespolT[u"X_IDzialu2"].AsInteger());
                   }});
    HRStanowT->AfterPost = [](TDataSet &post) { PDM->recountVacancies(post); };
}

void OrganisationUnits::LiczEtatyWOddziale() { countPosts(branchLevel, OddzialT[u"X_I"].AsInteger()); }

void OrganisationUnits::LiczEtatyWZespole() { countPosts(teamLevel, ZespolT[u"X_I"].AsInteger()); }

void OrganisationUnits::CheckHRStanow() {
    const QString section = u"3.37"_s, repaired = u"CheckHRStanow"_s + QString::number(MainVar::mainFirmaIde);
    if (DM->ReadProgramIniBool(section, repaired, false))
        return;
    for (const QString &statement :
         {u"update HR_STANOW set [X_IDzialu]=[X_IDzialu2] where [X_IDzialu2]>0"_s,
          u"update HR_STANOW set [X_IOddzialu]=[X_IOddzialu2] where [X_IOddzialu2]>0"_s,
          u"delete from HR_STANOW where ([X_IIDzialu] is not null) or ([X_IIZespolu] is not null)"_s})
        changeRows(statement);
    DM->WriteProgramIniBool(section, repaired, true);
}
