#include "main/siblings/sibling_users.h"

#include "foundation/messages.h"
#include "main/data.h"
#include "main/siblings/sibling_rows.h"
#include "main/users/session_marks.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// The sibling gets a group that it lacks. False when the name or the number stands for another one there: the
// user would be given strange rights.
bool RightIsTheSame(TADOConnection &sibling, int group) {
    const auto own = rowByKey(commonDatabase, u"SELECT * FROM RIGHTS WITH (NOLOCK)"_s,
                              group); // users are common, whatever rights a firm keeps for itself
    if (own->IsEmpty())
        return false;
    const auto there = siblings::beginWriting(
        sibling, {.table = u"RIGHTS"_s, .ide = group, .name = own->FieldByName(u"NAZWA").AsString()}, true);
    if (there && there->State() == TDataSetState::Insert) {
        siblings::copyFields(*own, *there);
        siblings::postRow(*there, u"RIGHTS"_s);
    }
    return there != nullptr;
}

void confirmPassword(const QString &ProgramName, const TDataSet &user) {
    if (user.IsEmpty() || user[u"Nazwa"].AsString() != Users::adminName ||
        user[u"Haslo"].AsString() == DM->UserT[u"Haslo"].AsString())
        return;
    confirmOrAbort(u"Zmieniasz hasło administratora. Takie samo hasło będzie obowiązywało w zintegrowanym "
                   u"programie %1. Kontynuować?"_s.arg(SiblingConnections::GetProgramName(ProgramName)),
                   buttonsYesNo | defaultNo);
}

void copyNewUser(TDataSet &user) {
    siblings::copyFields(*DM->UserT, user);
    // Where programs share a database, each has a column for the group that the user is in there.
    for (const QString &column : {u"X_IRights0"_s, u"X_IRights1"_s, u"X_IRights3"_s})
        if (TField *group = user.FindField(column))
            group->SetValue(DM->UserT[u"X_IRights"].Value());
    if (TField *unused = user.FindField(u"X_Unused"); unused && unused->IsNull())
        unused->SetAsBoolean(false);
}

// His sessions are other ones there: he would seem to be logged in, or be thrown out.
void copyChangedUser(TDataSet &user) {
    std::vector<QStringView> kept;
    for (const auto &[column, value] : marksWithoutSession)
        kept.push_back(column);
    siblings::copyFields(*DM->UserT, user, kept);
}

} // namespace

void SiblingUsers::SynchronizeThisUser(stuOps stuMode) {
    if (Synchronizing)
        return;
    const RADOTable &own = *DM->UserT;
    const QString &before = DM->userLastNazwa;
    const siblings::SharedRow user = {.table = u"USERS"_s,
                                      .ide = own[u"X_I"].AsInteger(),
                                      .name = before.isEmpty() ? own[u"Nazwa"].AsString() : before};
    forEachSibling([&](const QString &ProgramName, TADOConnection &sibling) {
        if (!RightIsTheSame(sibling, own[u"X_IRights"].AsInteger()))
            return;
        if (stuMode == stuCheck)
            return confirmPassword(ProgramName, *siblings::findRow(sibling, user));
        const auto there = siblings::beginWriting(sibling, user, before.isEmpty());
        if (!there)
            return;
        there->State() == TDataSetState::Insert ? copyNewUser(*there) : copyChangedUser(*there);
        siblings::postRow(*there, user.table);
    });
}
