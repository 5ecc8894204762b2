#include "main/rights/upkeep.h"

#include "foundation/window_message_numbers.h"
#include "main/rights/right_tables.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

#include <algorithm>

using namespace Qt::StringLiterals;
using namespace rights;

namespace {

using Groups = std::initializer_list<QStringView>;

// A column of RIGHTS that older databases lack, and what is done once when it comes.
struct LaterColumn {
    QStringView name = {};
    QStringView copyOf = {};
    Groups grantedTo = {};
    QStringView granted = name; // the right that these groups get
    bool nullable = false;
};

constexpr Groups mainAdministrators = {administrators},
                 allAdministrators = {administrators, sqlAdministrators};
constexpr LaterColumn laterColumns[] = {
    {.name = u"NA_LO"},
    {.name = u"NA_UD", .grantedTo = mainAdministrators},
    {.name = u"NA_TR"},
    {.name = u"Tag", .grantedTo = mainAdministrators, .granted = u"NA_TR"},
    {.name = u"GO_PR_FILTR"},
    {.name = u"DP_RD"},
    {.name = u"GO_RE", .copyOf = u"BI_ST"},
    {.name = u"BI_PP", .grantedTo = allAdministrators},
    {.name = u"ZAfk", .grantedTo = mainAdministrators},
    {.name = u"ZAfaktury", .grantedTo = mainAdministrators},
    {.name = u"Dididiz", .grantedTo = mainAdministrators},
    {.name = u"ZA_EZ", .grantedTo = allAdministrators},
    {.name = u"ZA_PP", .grantedTo = allAdministrators},
    {.name = u"ZS_PPK", .grantedTo = allAdministrators},
    {.name = u"GO_PR_FILTR_POZ"}, // its default gives every group one level
    {.name = u"BI_ROD", .grantedTo = allAdministrators},
    {.name = u"BI_SO", .grantedTo = allAdministrators},
    {.name = u"RP_WSP", .grantedTo = allAdministrators},
    {.name = u"NA_ZS"},
    {.name = u"ZS_TE", .copyOf = u"ZS_OK", .grantedTo = allAdministrators},
    {.name = u"ZS_AU", .copyOf = u"ZS_OK", .grantedTo = allAdministrators},
    {.name = u"ZS_AL", .grantedTo = allAdministrators},
    {.name = u"ZS_ST", .grantedTo = allAdministrators},
    {.name = u"ZS_EPC", .copyOf = u"ZS_OK", .grantedTo = allAdministrators},
    {.name = u"RP_PZD", .grantedTo = allAdministrators},
    {.name = u"NA_ZUDParams", .grantedTo = {administrators, sqlAdministrators, servers}, .nullable = true},
};

void addWhenMissing(RADOTable &groups, const LaterColumn &column) {
    const bool added =
        column.nullable ? groups.CreateField(column.name.toString(), TFieldType::Boolean, 0, true, 0, false)
                        : upkeep::addColumn(groups, column.name);
    if (!added)
        return;
    if (column.nullable)
        changeRows(databaseOf(groups), u"UPDATE RIGHTS SET [%1]=0"_s.arg(column.name));
    if (!column.copyOf.isEmpty())
        changeRows(databaseOf(groups), u"UPDATE RIGHTS SET [%1]=[%2]"_s.arg(column.name, column.copyOf));
    for (const QStringView group : column.grantedTo)
        changeRows(databaseOf(groups), u"UPDATE RIGHTS SET [%1]=1 WHERE [NAZWA]=:Name"_s.arg(column.granted),
                   {{u"Name"_s, group.toString()}});
}

// DOK holds a byte for each kind of document, counted from 1: 1 when the group may use it.
QByteArray documentsOfWebUsers(const TField &DOK) {
    QByteArray kinds(DOK.Size, 1);
    for (const int kind : {6, 41, 42, 44, 58, 59, 75, 120, 122})
        kinds[kind - 1] = 0;
    return kinds;
}

void switchChecksumsOn(RADOTable &table) {
    table.CRCRestricted = true;
    table.CRCAddExclField(u"X_I"_s);
    table.CRCAddExclField(u"X_F6DataCzas"_s);
}

} // namespace

RightsUpkeep::RightsUpkeep() {
    RightsT->BeforeOpen = handler(this, &RightsUpkeep::RightsTBeforeOpen);
    TbRightsT->BeforeOpen = handler(this, &RightsUpkeep::TbRightsTBeforeOpen);
    _TbRightsT->BeforeOpen = [this](TDataSet &) {
        _TbRightsT->CRCRestricted = true;
        upkeep::addColumns(*_TbRightsT);
    };
    FdRightsT->BeforeOpen = [this](TDataSet &) {
        FdRightsT->CreateTable(false);
        upkeep::widen(*FdRightsT, u"FIELDNAME"); // a right on a name that is cut does nothing
    };
}

void RightsUpkeep::RightsTBeforeOpen() {
    switchChecksumsOn(*RightsT);
    RightsT->CRCAddExclField(u"NA_TR"_s);
    for (const LaterColumn &column : laterColumns)
        addWhenMissing(*RightsT, column);
    if (upkeep::isTooShort(*RightsT, u"DOK")) {
        upkeep::retype(*RightsT, u"DOK");
        changeRows(databaseOf(*RightsT), u"UPDATE RIGHTS SET [DOK]=:Kinds WHERE [NAZWA]=:Name"_s,
                   {{u"Kinds"_s, documentsOfWebUsers(RightsT[u"DOK"])}, {u"Name"_s, webUsers.toString()}});
    }
    tellHost(rightsGroupsOpeningMessage);
}

void RightsUpkeep::TbRightsTBeforeOpen() {
    switchChecksumsOn(*TbRightsT);
    upkeep::addIndexes(*TbRightsT);
    upkeep::widen(*TbRightsT, u"FILTR");
    upkeep::addColumns(*TbRightsT);
    for (const QString &stamp : {u"X_F6"_s, u"X_F7"_s}) // rows are written with events off, without stamps
        TbRightsT->AlterField(stamp, TFieldType::SmallInt, 0, true, 0, false);
}

void RightsUpkeep::grantLaterRights(QStringView builtInGroup) {
    for (const LaterColumn &column : laterColumns)
        if (std::ranges::count(column.grantedTo, builtInGroup) > 0)
            RightsT->FieldByName(column.granted).SetAsBoolean(true);
    if (builtInGroup == webUsers)
        RightsT[u"DOK"].SetAsBytes(documentsOfWebUsers(RightsT[u"DOK"]));
}
