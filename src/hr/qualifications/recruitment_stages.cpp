/*
 * Keeps the stages of the current candidate in REKRETAP and their grades in REKRKWAL, whose
 * X_I_REKRUT holds the number of the stage, not of the candidate. A stage may follow when the last
 * stored one was passed, and it starts with a grade for each demand marked for it. These grades
 * are written to the server before the stage itself is posted, so a cancelled insert has to delete
 * them. A changed grade recounts the averages of the stage under edit, and a posted or deleted
 * stage brings the candidate's Etap into line.
 */
#include "hr/qualifications/recruitment_stages.h"

#include "foundation/main_var.h"
#include "foundation/rounding.h"
#include "hr/qualifications/position_demands.h"
#include "hr/qualifications/qualification_ranges.h"
#include "hr/qualifications/weighted_score.h"
#include "payroll/definition_tables.h"
#include "personnel/personnel_module.h"
#include "tables/details_of_edit.h"
#include "tables/new_row.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int passed = 1; // Status: qualified for the next stage
constexpr int firstGrade = 3;

struct Stage {
    int ide = 0, status = 0;
};

// Of the current recruitment, in their order.
std::vector<Stage> storedStages() {
    // Asked of the server each time, so a stage that is still being inserted isn't counted until
    // it is posted.
    const auto rows = selectRows(
        u"SELECT [X_I], [Status] FROM REKRETAP WITH (NOLOCK) WHERE [X_I_REKRUT]=:Recruitment ORDER BY [X_I]"_s,
        {{u"Recruitment"_s, PDM->RekrutT[u"X_I"].AsInteger()}});
    std::vector<Stage> stages;
    for (const TDataSet &row : rows)
        stages.push_back({row[u"X_I"].AsInteger(), row[u"Status"].AsInteger()});
    return stages;
}

} // namespace

RecruitmentStages::RecruitmentStages() {
    keepDetailsOfEdit(*RekrEtapyT, {[this](int stage) { deleteGrades(stage); }});
    RekrEtapyT->BeforeInsert = handler(this, &RecruitmentStages::RekrEtapyTBeforeInsert);
    RekrEtapyT->OnNewRecord = handler(this, &RecruitmentStages::RekrEtapyTNewRecord);
    // The averages are counted once more just before the post, so they are stored as the grades
    // then stand.
    RekrEtapyT->BeforePost = handler(this, &RecruitmentStages::CountRekrOcena);
    RekrEtapyT->AfterPost = RekrEtapyT->AfterDelete = [this](TDataSet &) { followStages(); };
    RekrEtapyT->BeforeCancel = [this](TDataSet &stage) {
        // A cancelled edit of a stored stage must keep its grades, so just an insert is cleaned up
        // here.
        if (stage.State() == TDataSetState::Insert)
            deleteGrades(stage[u"X_I"].AsInteger());
    };
    RekrEtapyT->BeforeDelete = handler(this, &RecruitmentStages::RekrEtapyTBeforeDelete);

    for (const auto &[grades, ofPosition] : {std::pair(RekrKwalT, true), std::pair(RekrKwalDodT, false)}) {
        grades->OnNewRecord = newRow({.usually = [ofPosition](TDataSet &grade) {
            // The two tables share REKRKWAL, and this mark tells their rows apart; CountRekrOcena
            // sorts the grades into its two averages by it.
            grade[u"STANOWISKO"].SetAsBoolean(ofPosition);
            grade[u"OCENA"].SetAsInteger(firstGrade);
        }});
        // The recount waits until the grade is stored or gone, because it reads the grades from
        // the server.
        grades->AfterPost = grades->AfterDelete = [this](TDataSet &) { CountRekrOcena(); };
    }
    RekrKwalT->BeforeInsert = [](TDataSet &) {
        if (!PDM->FromRekrut)
            throw AbortException();
    };
    RekrKwalT->BeforeDelete = refuseSilently;
    // What the position demands may be graded outside the qualification's range.
    RekrKwalT[u"OCENA"].OnValidate = [this](TField &grade) {
        checkGradeOnScale(RekrKwalT[u"X_I_KWAL"].AsInteger(), grade.AsInteger());
    };
    RekrKwalDodT[u"OCENA"].OnValidate = [this](TField &grade) {
        checkGradeOnScale(RekrKwalDodT[u"X_I_KWAL"].AsInteger(), grade.AsInteger());
        // An additional grade has to fit both limits: where the qualification's range is 1 to 5, a
        // 7 passes the scale and is refused here.
        checkGrade(RekrKwalDodT[u"X_I_KWAL"].AsInteger(), grade.AsInteger());
    };
}

void RecruitmentStages::followStages() {
    if (PDM->RekrutT->IsEmpty())
        return;
    const size_t count = storedStages().size();
    // Etap counts from 0: three stored stages give 2, and without stages it becomes null.
    const Variant stage = count > 0 ? Variant(int(count) - 1) : Variant();
    if (TField &current = PDM->RekrutT[u"Etap"]; current.Value() != stage) {
        // Remembers that the number was set during an edit of the candidate, which a cancel would
        // undo; candidateCancelled then sets it again.
        followedInEdit = PDM->RekrutT->Editing();
        changeQuietly(*PDM->RekrutT, [&] { current.SetValue(stage); });
    }
}

void RecruitmentStages::candidateCancelled() {
    // The flag is cleared before the call, because followStages may set it anew.
    if (std::exchange(followedInEdit, false))
        followStages();
}

void RecruitmentStages::deleteStagesOfCandidate() {
    const SqlParameters candidate = {{u"Candidate"_s, PDM->RekrutT[u"X_I"].AsInteger()}};
    // The grades go first: they are found through the candidate's rows in REKRETAP, which must
    // still be there.
    for (const QString &rows :
         {u"REKRKWAL WHERE [X_I_REKRUT] IN (SELECT [X_I] FROM REKRETAP WHERE [X_I_REKRUT]=:Candidate)"_s,
          u"REKRETAP WHERE [X_I_REKRUT]=:Candidate"_s})
        changeRows(u"DELETE FROM "_s + rows, candidate);
}

void RecruitmentStages::RekrEtapyTBeforeInsert() {
    const std::vector<Stage> stages = storedStages();
    // The count is also the index of the new stage's mark, so with all five stages stored there is
    // no mark left to use.
    if (stages.size() >= stageMarks.size())
        throw AbortException();
    if (!stages.empty() && stages.back().status != passed)
        worktime::refuse(
            u"Nie można rozpocząć kolejnego etapu, gdyż poprzedni nie zakończył się pomyślnie"_s);
}

void RecruitmentStages::RekrEtapyTNewRecord() {
    // With two stages stored the new one gets number 2 and takes the demands marked in X_3E.
    // RekrEtapyTBeforeInsert has already stopped a number beyond the last mark.
    const size_t number = storedStages().size();
    RekrEtapyT[u"Etap"].SetAsInteger(int(number));
    RekrEtapyT[u"Status"].SetAsInteger(0);
    RekrEtapyT[u"Data_rozp"].SetAsDateTime(MainVar::mainCurDate);
    deleteGrades(RekrEtapyT[u"X_I"].AsInteger()); // that another stage may have left under its number
    // A column name can't be a query parameter, so the mark is put into the text from the
    // constants, while the keys go as parameters. A position that marks nothing for this stage
    // gives a stage without grades.
    changeRows(u"INSERT INTO REKRKWAL ([X_I_REKRUT],[X_I_KWAL],[PRIORYTET],[STANOWISKO],[OCENA]) "
               u"SELECT :Stage, D.[X_I_KWAL], D.[PRIORYTET], 1, %1 FROM ST_KWAL D "
               u"WHERE D.[X_I_STANOWISKA]=:Position AND D.[%2]=1 ORDER BY D.[X_I]"_s.arg(firstGrade)
                   .arg(stageMarks[number]),
               {{u"Stage"_s, RekrEtapyT[u"X_I"].AsInteger()},
                {u"Position"_s, PDM->RekrutT[u"X_IStanowisko"].AsInteger()}});
    // The rows were inserted past the table, which has to be told of them.
    showChanges(*RekrKwalT);
}

void RecruitmentStages::RekrEtapyTBeforeDelete() {
    // Stages are taken off from the end because a new one is numbered by their count. If stage 1
    // of 0, 1 and 2 were deleted, two would remain and the next would be a second number 2.
    if (const std::vector<Stage> stages = storedStages();
        !stages.empty() && stages.back().ide != RekrEtapyT[u"X_I"].AsInteger())
        worktime::refuse(u"Nie można skasować tego etapu, ponieważ nie jest ostatni"_s);
    deleteGrades(RekrEtapyT[u"X_I"].AsInteger());
}

void RecruitmentStages::deleteGrades(int stage) {
    // One statement removes the grades of both kinds, so both tables have to show the change.
    changeRows(u"DELETE FROM REKRKWAL WHERE [X_I_REKRUT]=:Stage"_s, {{u"Stage"_s, stage}});
    for (RADOTable *grades : {RekrKwalT, RekrKwalDodT})
        showChanges(*grades);
}

void RecruitmentStages::CountRekrOcena() {
    if (!RekrEtapyT->Editing())
        return;
    const auto grades =
        selectRows(u"SELECT [PRIORYTET], [OCENA], [STANOWISKO] FROM REKRKWAL WHERE [X_I_REKRUT]=:Stage"_s,
                   {{u"Stage"_s, RekrEtapyT[u"X_I"].AsInteger()}});
    WeightedScore ofPosition, additional;
    for (const TDataSet &grade : grades) {
        // The weight is the rank as shown, so stored rank 0 still counts once. Grade 4 at stored
        // rank 1 and grade 6 at stored rank 3 give (2*4 + 4*6) / 6, about 5.33. Additional grades
        // weigh 1 each, so 3 and 4 give 3.5. The reference isn't used here and goes in as 0.
        if (grade[u"STANOWISKO"].AsBoolean())
            ofPosition.add(grade[u"PRIORYTET"].AsInteger() + 1, grade[u"OCENA"].AsInteger(), 0);
        else
            additional.add(1, grade[u"OCENA"].AsInteger(), 0);
    }
    RekrEtapyT[u"Ocena"].SetAsFloat(MyRound(ofPosition.average(), -4));
    RekrEtapyT[u"OcenaDod"].SetAsFloat(MyRound(additional.average(), -4));
}
