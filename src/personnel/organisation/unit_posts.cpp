#include "personnel/organisation/unit_posts.h"

#include "foundation/code_fields.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

const QStringList totalColumns = {u"Ilosc_etatow"_s, u"Ilosc_vacatow"_s, u"fund_osobowy"_s, u"fund_staz"_s};

// Asked of the server, as each level writes posts through a component of its own.
SqlParameters totalsOf(QStringView column, int unit) {
    const auto sums = selectRows(
        u"SELECT ISNULL(SUM([Etat]),0) AS [Ilosc_etatow], "
        u"ISNULL(SUM(CASE WHEN ISNULL([X_IUmowy],0)=0 THEN [Etat] ELSE 0 END),0) AS [Ilosc_vacatow], "
        u"ISNULL(SUM([F_osobowy]),0) AS [fund_osobowy], ISNULL(SUM([F_stazowy]),0) AS [fund_staz] "
        u"FROM HR_STANOW WITH (NOLOCK) WHERE [%1]=:Unit"_s.arg(column),
        {{u"Unit"_s, unit}});
    SqlParameters totals;
    for (const QString &name : totalColumns)
        totals.emplace_back(name, sums->FieldByName(name).Value());
    return totals;
}

struct StaffedLevel {
    RADOTable &units, &lookup;
    QStringView column; // of a post, which names its unit
};

StaffedLevel tablesOf(UnitLevel level) {
    switch (level) {
    case branchLevel:
        return {*BDM->OddzialT, *BDM->LkOddzialT, u"X_IOddzialu"};
    case teamLevel:
        return {*BDM->ZespolT, *BDM->LkZespolT, u"X_IZespolu"};
    default:
        return {*PDM->DzialT, *PDM->LkDzialT, u"X_IDzialu"};
    }
}

// The units whose totals follow from a change of a post, also those that it leaves.
class TouchedUnits {
public:
    void startWith(const TDataSet &post) {
        units.clear();
        add(post);
    }
    void add(const TDataSet &post) {
        for (const UnitLevel level : {branchLevel, departmentLevel, teamLevel})
            units.emplace(level, post.FieldByName(tablesOf(level).column).AsInteger());
    }
    void count() const {
        for (const auto &[level, unit] : units)
            countPosts(level, unit);
    }

private:
    std::set<std::pair<UnitLevel, int>> units;
};

// Whose totals were counted into a row that is being edited. Posts are stored at once, so they stay changed
// when that edit is cancelled.
std::set<UnitLevel> &countedInEdit() {
    static std::set<UnitLevel> levels;
    return levels;
}

void startPost(TDataSet &post) {
    post[u"X_IUmowy"].SetAsInteger(0);
    post[u"DataOd"].SetAsDateTime(MainVar::mainCurDate);
}

} // namespace

void countPosts(UnitLevel level, int unit) {
    if (unit <= 0)
        return;
    const auto [units, lookup, column] = tablesOf(level);
    SqlParameters totals = totalsOf(column, unit);
    if (units.Editing() && units[u"X_I"].AsInteger() == unit) {
        for (const auto &[name, value] : totals)
            units.FieldByName(name).SetValue(value);
        countedInEdit().insert(level);
        return;
    }
    QStringList assignments;
    for (const QString &name : totalColumns)
        assignments += u"[%1]=:%1"_s.arg(name);
    totals.emplace_back(u"Unit"_s, unit);
    changeRows(u"UPDATE DZIAL SET %1 WHERE [X_I]=:Unit"_s.arg(assignments.join(u", ")), totals);
    if (units.Active() && !units.Editing())
        units.Requery();
    lookup.Requery();
}

void startWithoutPosts(TDataSet &unit) {
    for (const QString &total : totalColumns)
        unit.FieldByName(total).Clear();
}

void bindPosts(const PostRules &rules) {
    RADOTable &posts = rules.posts, &units = rules.units;
    const auto touched = std::make_shared<TouchedUnits>();
    const auto begin = [touched, isProtected = rules.isProtected](const TDataSet &post) {
        if (isProtected())
            throw AbortException();
        touched->startWith(post);
    };
    posts.OnNewRecord =
        newRow({.usually = [](TDataSet &post) { post[u"Etat"].SetAsFloat(1); }, .always = startPost});
    posts.OnCalcFields = [](TDataSet &post) { post[u"Vacat"].SetAsBoolean(Staffing::GetVacat(post)); };
    showAsMark(posts[u"Vacat"]);
    posts.BeforeEdit = begin;
    // The totals are written afterwards, too late for a refusal.
    posts.BeforeDelete = [=, &units](TDataSet &post) {
        begin(post);
        units.CheckLock(0, false);
    };
    posts.BeforePost = [touched, &units, beforePost = rules.beforePost](TDataSet &post) {
        units.CheckLock(0, false);
        if (beforePost)
            beforePost();
        post.State() == TDataSetState::Insert ? touched->startWith(post) : touched->add(post);
    };
    posts.AfterPost = posts.AfterDelete = [touched](TDataSet &) { touched->count(); };
    units.AfterCancel = [level = rules.level](TDataSet &unit) {
        if (countedInEdit().erase(level) > 0)
            countPosts(level, unit[u"X_I"].AsInteger());
    };
}
