/*
 * Keeps the grades of an assessment in step with its day, and its results in step with the grades.
 * A change of the day swaps the position's grades by SQL, hiding outdated ones under the negated
 * key; a post deletes the hidden ones, and a cancel removes the new ones and brings the hidden
 * ones back. Every post or deletion of a grade in the four views recounts the results while the
 * assessment is being edited. The edit's state lies in firstNewGrade and gradesHaveChanged, which
 * must be reset before an edit changes anything.
 */
#include "hr/qualifications/assessments.h"

#include "foundation/lib_codes.h"
#include "foundation/main_var.h"
#include "foundation/rounding.h"
#include "hr/administration_module.h"
#include "hr/qualifications/qualification_ranges.h"
#include "hr/qualifications/weighted_score.h"
#include "main/users/scrambled_fields.h"
#include "platform/system/format_number.h"
#include "tables/description/upkeep.h"
#include "tables/details_of_edit.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;

namespace {

// --- A grade: its number plus one, scrambled

constexpr int highestGrade = 10;

// Stored numbers run from 1 to 11, so grade 0 is held as 1 and grade 10 as 11. Anything else gives
// no grade.
std::optional<int> gradeIn(const TField &field) {
    bool isNumber = false;
    const int stored = DecodeStringEx(field.AsString()).toInt(&isNumber);
    return isNumber && stored >= 1 && stored <= highestGrade + 1 ? std::optional(stored - 1) : std::nullopt;
}

// The text must be exactly what the number prints as: "7" is a grade, "07" and "+7" are not.
std::optional<int> gradeNamed(const QString &text) {
    bool isNumber = false;
    const int grade = text.toInt(&isNumber);
    return isNumber && text == QString::number(grade) && grade >= 0 && grade <= highestGrade
               ? std::optional(grade)
               : std::nullopt;
}

// Tells an empty grade, shown as nothing, from one that can't be read, which shows an error text.
void showGrade(TField &field, QString &text, bool) {
    const std::optional<int> grade = gradeIn(field);
    text = field.AsString().isEmpty() ? QString() : grade ? QString::number(*grade) : u"<błędna wartość>"_s;
}

// Text that names no grade leaves the field alone. This also ends the chain of changes: when the
// scrambled text written here sets off OnChange again, nothing more is written.
void setGrade(TField &field, const QString &text) {
    if (const std::optional<int> grade = gradeNamed(text))
        field.SetAsString(CodeStringEx(QString::number(*grade + 1), field.Size));
}

// --- Results

enum class Scope { ofPosition, additional, both };

// The reference is stored as a plain number, while average and percentage are scrambled.
struct Result {
    bool bySuperior;
    Scope scope;
    QStringView average, reference, percentage;
};

constexpr Result results[] = {
    {true, Scope::ofPosition, u"OcenaPrzel", u"OcenaOdnPrzel", u"OcenaPrzelProc"},
    {true, Scope::additional, u"OcenaPrzelDod", u"OcenaOdnPrzelDod", u"OcenaPrzelDodProc"},
    {true, Scope::both, u"SumOcenaPrzel", u"SumOcenaOdnPrzel", u"SumOcenaPrzelProc"},
    {false, Scope::ofPosition, u"OcenaPrac", u"OcenaOdnPrac", u"OcenaPracProc"},
    {false, Scope::additional, u"OcenaPracDod", u"OcenaOdnPracDod", u"OcenaPracDodProc"},
    {false, Scope::both, u"SumOcenaPrac", u"SumOcenaOdnPrac", u"SumOcenaPracProc"},
};

// Scrambled at once: the fields show what they hold unscrambled, also before the post.
void setResult(TField &field, double value, int exponent) {
    field.SetAsString(CodeStringEx(floatToStr(MyRound(value, exponent)), field.Size));
}

void storeResult(TDataSet &assessment, const Result &result, const WeightedScore &score) {
    setResult(assessment.FieldByName(result.average), score.average(), -4);
    assessment.FieldByName(result.reference).SetAsFloat(MyRound(score.reference(), -4));
    TField &percentage = assessment.FieldByName(result.percentage);
    // Without a reference there is nothing to divide by, so the percentage is emptied. An average
    // of 6 against a reference of 8 gives 75.
    if (score.reference() > 0)
        setResult(percentage, score.average() * 100 / score.reference(), -2);
    else
        percentage.Clear();
}

// See WypelnijKwalifikacjeStanowiskoweOceny. Gives how many there were.
int bringBackGrades(int assessment) {
    return changeRows(u"UPDATE OCENAKWAL SET [X_IOceny]=:Assessment WHERE [X_IOceny]=-:Assessment"_s,
                      {{u"Assessment"_s, assessment}});
}

bool gradesHaveChanged = false; // since the latest edit of an assessment began

// Grades that were posted during the edit stay, and so must what they make.
void recountAfterCancel(int assessment) {
    // The results are written into the current row, so this must still be the assessment whose
    // edit was cancelled.
    if (!gradesHaveChanged || BDM->OcenaT[u"X_I"].AsInteger() != assessment)
        return;
    // CountOceny does nothing unless the assessment is being edited, so it runs within a change
    // made for it. Clearing the flag afterwards keeps a second call from counting again.
    changeQuietly(*BDM->OcenaT, [] { BDM->CountOceny(); });
    gradesHaveChanged = false;
}

} // namespace

// Ties the handlers to the tables. Those of the assessment prepare and undo the swap of grades;
// those of the grades trigger the recount.
Assessments::Assessments() {
    keepDetailsOfEdit(*OcenaT, {.remove = [this](int assessment) { deleteGrades(assessment); },
                                .restore =
                                    [this](int assessment, NotesOfEdit & /*edit*/) {
                                        takeBackGrades(assessment);
                                        recountAfterCancel(assessment);
                                    }});
    OcenaT->BeforeOpen = [this](TDataSet &) {
        upkeep::addColumns(*OcenaT);
        KwalifikacjeT->Reopen();
    };
    OcenaT->AfterOpen = [this](TDataSet &) {
        for (RADOTable *grades :
             {OcenaKwalStanPrzelT, OcenaKwalDodPrzelT, OcenaKwalStanPracT, OcenaKwalDodPracT})
            grades->Reopen();
    };
    OcenaT->OnNewRecord = handler(this, &Assessments::OcenaTNewRecord);
    OcenaT->BeforeEdit = [this](TDataSet &assessment) {
        // From 0, takeBackGrades knows that this edit has brought no grades yet, and leaves the
        // older ones alone.
        firstNewGrade = 0;
        gradesHaveChanged = false;
        if (bringBackGrades(assessment[u"X_I"].AsInteger()) > 0) // a program ended within its edit
            showGrades();
    };
    OcenaT->BeforePost = handler(this, &Assessments::OcenaTBeforePost);
    OcenaT->BeforeCancel = handler(this, &Assessments::OcenaTBeforeCancel);
    OcenaT->AfterCancel = [this](const TDataSet &assessments) {
        // The key is copied now, so that the later clearing up can tell whether the same
        // assessment is still current. A cancelled insert needs no recount, since its grades are
        // deleted before the cancel.
        if (!OcenaT->InsertState)
            rado::clearUpAfterEdit(
                [assessment = assessments[u"X_I"].AsInteger()] { recountAfterCancel(assessment); });
    };
    // The check for a closed period comes first, so that an abort leaves the grades in place.
    OcenaT->BeforeDelete = [this](TDataSet &assessment) {
        BDM->abortWhenClosed(u"OcenyRozwoju"_s, assessment[u"Data"].AsDateTime());
        deleteGrades(assessment[u"X_I"].AsInteger());
    };
    OcenaT[u"Data"].OnChange = [this](TField &) { WypelnijKwalifikacjeStanowiskoweOceny(); };
    for (const Result &result : results)
        for (const QStringView text : {result.average, result.percentage})
            AddDecodeField(OcenaT->FieldByName(text));
    bindGrades();
}

void Assessments::bindGrades() {
    // The four views share one table and differ only in two flags, whether the qualification
    // belongs to the position and whether the superior grades it.
    const struct {
        ModuleTable grades;
        bool ofPosition, bySuperior;
    } views[] = {{OcenaKwalStanPrzelT, true, true},
                 {OcenaKwalDodPrzelT, false, true},
                 {OcenaKwalStanPracT, true, false},
                 {OcenaKwalDodPracT, false, false}};
    for (const auto &[grades, ofPosition, bySuperior] : views) {
        // A row entered in a view gets that view's flags, which also decide the results it counts
        // in.
        grades->OnNewRecord = [=](TDataSet &row) {
            row[u"Stanowisko"].SetAsBoolean(ofPosition);
            row[u"Przelozony"].SetAsBoolean(bySuperior);
        };
        // Recorded even when CountOceny then does nothing, since a cancel of the assessment
        // doesn't undo grades already posted.
        grades->AfterPost = grades->AfterDelete = [this](TDataSet &) {
            gradesHaveChanged = true;
            CountOceny();
        };
        TField &grade = grades[u"Ocena"];
        grade.OnGetText = showGrade;
        grade.OnSetText = setGrade;
        // Sees a grade in both forms: plain as a host assigns it, and scrambled once OnChange or
        // OnSetText has rewritten it. Both must pass, and both are held against the range of the
        // qualification.
        grade.OnValidate = [grades](TField &entered) {
            if (entered.AsString().isEmpty())
                return;
            const std::optional<int> plain = gradeNamed(entered.AsString());
            const std::optional<int> number = plain ? plain : gradeIn(entered);
            if (!number) // it would count as 0
                throw AbortException();
            checkGrade(grades[u"X_IKwalifikacji"].AsInteger(), *number);
        };
        // Hosts assign the number itself. No scrambled text is as short as that.
        grade.OnChange = [](TField &entered) { setGrade(entered, entered.AsString()); };
        AddDecodeField(grade);
    }
}

void Assessments::CountOceny() {
    if (!OcenaT->Editing())
        return;
    // Read by SQL so that the grades of all four views are counted together. Hidden grades have
    // the negated key and stay out; the left join keeps a grade whose qualification no longer
    // exists.
    const auto grades =
        selectRows(u"SELECT G.[Priorytet], G.[Ocena], G.[Stanowisko], G.[Przelozony], K.[Ocena_odn] "
                   u"FROM OCENAKWAL G LEFT JOIN KWALIFIKACJE K ON K.[X_I]=G.[X_IKwalifikacji] "
                   u"WHERE G.[X_IOceny]=:Assessment"_s,
                   {{u"Assessment"_s, OcenaT[u"X_I"].AsInteger()}});
    std::array<WeightedScore, std::size(results)> scores;
    for (const TDataSet &grade : grades) {
        // Each grade enters two results, that of its own scope and the joint one. The weight is
        // the priority plus one, so priority 0 still counts, and a missing or unreadable grade
        // counts as 0.
        const Scope scope = grade[u"Stanowisko"].AsBoolean() ? Scope::ofPosition : Scope::additional;
        for (size_t i = 0; i < scores.size(); ++i)
            if (results[i].bySuperior == grade[u"Przelozony"].AsBoolean() &&
                (results[i].scope == scope || results[i].scope == Scope::both))
                scores[i].add(grade[u"Priorytet"].AsInteger() + 1, gradeIn(grade[u"Ocena"]).value_or(0),
                              grade[u"Ocena_odn"].AsFloat());
    }
    for (size_t i = 0; i < scores.size(); ++i)
        storeResult(*OcenaT, results[i], scores[i]);
}

// --- The rows of an assessment

void Assessments::OcenaTNewRecord() {
    // Must come before the day is set: the change of Data may note the first new grade here, and a
    // later reset would lose it.
    firstNewGrade = 0;
    OcenaT[u"Data"].SetAsDateTime(MainVar::mainCurDate);
}

void Assessments::OcenaTBeforePost() {
    BDM->abortWhenClosed(u"OcenyRozwoju"_s, *OcenaT, u"Data");
    // Hidden grades are deleted for good only here, after the check for a closed period has let
    // the post through.
    dropOutdatedGrades(OcenaT[u"X_I"].AsInteger());
    CountOceny();
}

// Until the assessment is posted, grades that its new day puts out of use only hang on its negated key, so
// that a cancel or another change of the day brings them back.
void Assessments::WypelnijKwalifikacjeStanowiskoweOceny() {
    if (!OcenaT->Editing())
        return;
    const int position = BDM->DajAktualneStanowisko(OcenaT[u"Data"].AsDateTime());
    // Without a known position on that day the grades stay as they are.
    if (position == 0 || StanowiskaT->GetLookup(u"X_I"_s, position, u"X_I"_s).isNull())
        return;
    // Noted only at the first change of the day, so that grades from later changes in the same
    // edit lie above it too. If the highest key is 40, every grade from 41 on counts as new.
    if (firstNewGrade == 0)
        firstNewGrade = selectValue(u"SELECT ISNULL(MAX([X_I]),0)+1 FROM OCENAKWAL"_s).toInt();
    const SqlParameters parameters = {{u"Assessment"_s, OcenaT[u"X_I"].AsInteger()},
                                      {u"Position"_s, position}};
    // The order matters: hidden grades that the position demands return first, so that the insert
    // finds them and makes no duplicates. If the old position demands A and B and the new one B
    // and C, then A is hidden, B keeps its grade and C is added. Changing back returns A with its
    // grade and hides C.
    allOrNothing([&] {
        const auto run = [&](const QString &statement) { changeRows(statement, parameters); };
        const QString demanded = u"EXISTS (SELECT 1 FROM ST_KWAL D WHERE D.[X_I_STANOWISKA]=:Position AND "
                                 u"D.[X_I_KWAL]=OCENAKWAL.[X_IKwalifikacji])"_s;
        run(u"UPDATE OCENAKWAL SET [X_IOceny]=:Assessment WHERE [X_IOceny]=-:Assessment AND "_s + demanded);
        // Only grades of the position are hidden; additional ones stay whatever the position.
        run(u"UPDATE OCENAKWAL SET [X_IOceny]=-:Assessment WHERE [X_IOceny]=:Assessment AND [Stanowisko]=1 "
            u"AND NOT "_s +
            demanded);
        // Runs once for the superior and once for the employee. A qualification that the position
        // demands twice gives one row, with the lower priority number.
        for (const QString &bySuperior : {u"1"_s, u"0"_s})
            run(u"INSERT INTO OCENAKWAL ([X_IOceny],[X_IKwalifikacji],[Priorytet],[Stanowisko],[Przelozony]) "
                u"SELECT :Assessment, D.[X_I_KWAL], MIN(D.[PRIORYTET]), 1, %1 FROM ST_KWAL D "
                u"WHERE D.[X_I_STANOWISKA]=:Position AND D.[X_OC]=1 AND D.[X_I_KWAL]>0 AND NOT EXISTS "
                u"(SELECT 1 FROM OCENAKWAL G WHERE G.[X_IOceny]=:Assessment AND G.[Stanowisko]=1 AND "
                u"G.[Przelozony]=%1 AND G.[X_IKwalifikacji]=D.[X_I_KWAL]) GROUP BY D.[X_I_KWAL] "
                u"ORDER BY MIN(D.[X_I])"_s.arg(bySuperior));
    });
    showGrades();
    CountOceny();
}

void Assessments::dropOutdatedGrades(int assessment) {
    changeRows(u"DELETE FROM OCENAKWAL WHERE [X_IOceny]=-:Assessment"_s, {{u"Assessment"_s, assessment}});
}

void Assessments::deleteGrades(int assessment) {
    // Both keys have to go, or hidden grades would outlive their assessment.
    dropOutdatedGrades(assessment);
    changeRows(u"DELETE FROM OCENAKWAL WHERE [X_IOceny]=:Assessment"_s, {{u"Assessment"_s, assessment}});
    showGrades();
}

void Assessments::OcenaTBeforeCancel() {
    const int assessment = OcenaT[u"X_I"].AsInteger();
    // A cancelled insert leaves no assessment behind, so all its grades go; a cancelled edit loses
    // only the new ones.
    OcenaT->State() == TDataSetState::Insert ? deleteGrades(assessment) : takeBackGrades(assessment);
}

// Undoes the changes of the day within an edit; without one there is nothing to undo.
void Assessments::takeBackGrades(int assessment) {
    if (firstNewGrade == 0)
        return;
    allOrNothing([&] {
        // New grades are sought under both keys, because a second change of the day may have
        // hidden some that the first one added. Additional grades, entered by hand, are kept.
        changeRows(u"DELETE FROM OCENAKWAL WHERE [X_IOceny] IN (:Assessment,-:Assessment) AND [Stanowisko]=1 "
                   u"AND [X_I]>=:First"_s,
                   {{u"Assessment"_s, assessment}, {u"First"_s, firstNewGrade}});
        bringBackGrades(assessment);
    });
    showGrades();
}

// The statements change the rows behind the open views, which must therefore be told to show them.
void Assessments::showGrades() const {
    for (RADOTable *grades : {OcenaKwalStanPrzelT, OcenaKwalDodPrzelT, OcenaKwalStanPracT, OcenaKwalDodPracT})
        showChanges(*grades);
}
