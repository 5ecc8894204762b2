/*
 * Gives posts of the staffing plan to an employment, or frees them, by writing its number or 0
 * into X_IUmowy. Both ways go through passFirstPost, which finds one matching post, changes it
 * under the same condition and then has the vacancies of its units counted anew.
 */
#include "personnel/contracts/staffing_slots.h"

#include "foundation/main_var.h"
#include "personnel/organisation/unit_posts.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

void StaffingSlots::DeleteHRStanowiska() {
    // Number 0 would match the vacant posts, so an employment without a number is passed over.
    if (const int employment = ZatrT[u"X_I"].AsInteger(); employment != 0)
        passFirstPost(u"[X_IUmowy]=:Employment"_s, {{u"Employment"_s, employment}}, 0);
}

void StaffingSlots::releasePostsOf(int employee) {
    // The query has a row for each post, so an employment that holds two is listed twice and gives
    // back one at each pass.
    for (const int employment :
         selectNumbers(u"SELECT [X_IUmowy] FROM HR_STANOW WITH (NOLOCK) WHERE [X_IUmowy] IN "
                       u"(SELECT [X_I] FROM HISTORIA WHERE [X_IPracownik]=:Employee)"_s,
                       {{u"Employee"_s, employee}}))
        passFirstPost(u"[X_IUmowy]=:Employment"_s, {{u"Employment"_s, employment}}, 0);
}

void StaffingSlots::InsertHRStanowiska(int IStanowiska) {
    const int branch = ZatrT[u"X_IOddzial"].AsInteger(), department = ZatrT[u"X_IDzial"].AsInteger(),
              team = MainVar::mainExDzial ? ZatrT[u"X_IZespol"].AsInteger() : 0;
    if (team <= 0 && department <= 0 && (!MainVar::mainExDzial || branch <= 0))
        return;
    QString condition = u"[X_IStanowiska]=:Position AND ISNULL([X_IUmowy],0)=0"_s;
    SqlParameters parameters = {{u"Position"_s, IStanowiska}};
    // With branch 3, department 0 and team 5 the post must be in branch 3 and team 5 and have no
    // department. With a branch alone, posts of its departments and teams match too.
    const auto require = [&](const QString &column, int unit) {
        condition += (unit > 0 ? u" AND [%1]=:%1"_s : u" AND ISNULL([%1],0)=:%1"_s).arg(column);
        parameters.emplace_back(column, unit);
    };
    if (MainVar::mainExDzial)
        require(u"X_IOddzialu"_s, branch);
    if (team > 0 || department > 0)
        require(u"X_IDzialu"_s, department);
    if (team > 0)
        require(u"X_IZespolu"_s, team);
    passFirstPost(condition, parameters, ZatrT[u"X_I"].AsInteger());
}

void StaffingSlots::passFirstPost(const QString &condition, const SqlParameters &parameters, int holder) {
    // An update that hits no row leads to a new search, which finds another post or ends the loop
    // when none is left.
    for (;;) {
        const auto found = selectRows(
            u"SELECT TOP 1 [X_I], [X_IOddzialu], [X_IDzialu], [X_IZespolu] FROM HR_STANOW WITH (NOLOCK) WHERE %1 ORDER BY [X_I]"_s
                .arg(condition),
            parameters);
        const TDataSet &post = *found;
        if (post.IsEmpty())
            return;
        SqlParameters change = parameters;
        change.insert(change.end(), {{u"Holder"_s, holder}, {u"Post"_s, post[u"X_I"].Value()}});
        // With the condition: somebody else may have taken the post this moment.
        if (changeRows(u"UPDATE HR_STANOW SET [X_IUmowy]=:Holder WHERE [X_I]=:Post AND "_s + condition,
                       change) > 0)
            return recountVacancies(post);
    }
}

void StaffingSlots::recountVacancies(const TDataSet &post) {
    if (!MainVar::mainVacat)
        return;
    countPosts(departmentLevel, post[u"X_IDzialu"].AsInteger());
    if (!MainVar::mainExDzial)
        return;
    countPosts(branchLevel, post[u"X_IOddzialu"].AsInteger());
    countPosts(teamLevel, post[u"X_IZespolu"].AsInteger());
}
