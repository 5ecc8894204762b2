#pragma once

#include "personnel/personnel_components.h"
#include "personnel/seniority/seniority_kinds.h"

#include <optional>

struct SeniorityAnswer;
struct SeniorityQuestion;
struct ServicePeriod;

// The seniority of the current employee, from all his employments, earlier work and schooling. IZatrudnienie
// is one of those rows, allEmployments or earlierEmploymentsOnly.
class Seniority : public virtual PersonnelComponents {
public:
    // Fills all kinds and gives the one asked for. OdDnia 0 is the first start, NaDzien 0 the last end.
    TOkres StazNaDzien(int IZatrudnienie, stazOps mode, TDateTime OdDnia, TDateTime NaDzien,
                       TOkresArray &Staze, TSetOfrzOps rzMode, bool BezStazysty);
    // The usual question. Nothing, in place of an error, for an employee who has no row with a start.
    std::optional<TOkresArray> seniorityOn(TDateTime day, int IZatrudnienie = allEmployments);
    // The day on which the kind reaches that length, or else one of the next four (with Desc: the four
    // before), as not every length occurs. 0 for none, and unless Silent a warning.
    TDateTime DzienNaStaz(int IZatrudnienie, stazOps mode, TDateTime OdDnia, TOkres NaStaz, bool Silent,
                          bool Desc);

    // The earliest start among the earlier employments that are marked so; noMarkedEmployment without any.
    static constexpr TDateTime noMarkedEmployment = 99999;
    TDateTime GetCiagloscZatrDateOd();
    TDateTime GetWspolneSwiadectwoDateOd();
    // The general seniority that the continuous ones give between the dates.
    TOkres GetCiagloscZatrOkres(TDateTime data_od, TDateTime data_do);

    // Stores the seniority on that day, in years, in every employment of the employees that CFilter admits.
    void UpdateStaze(TDateTime ADate, const QString &CFilter);

    // The current employment is temporary work for an agency: it and other work then have their own
    // seniority.
    bool isAgencyWorker();

    bool NoOkresError = false; // an employee without a dated row has no seniority, instead of an error
    bool OkresOnly = false;    // absences reduce nothing
    bool LiczCalyStazLacznieZHistoriaZatrudnienia = false; // temporary work counts together with other work

    // For a count over other periods than those that are stored.
    std::vector<ServicePeriod> servicePeriods();
    SeniorityAnswer coCountNaDzienOrNaStaz(const std::vector<ServicePeriod> &periods,
                                           SeniorityQuestion question);

private:
    std::vector<ServicePeriod> requiredServicePeriods();
    std::unique_ptr<TADOQuery> earlierEmploymentsMarked(QStringView flag);
    TDateTime firstStartMarked(QStringView flag);
    void storeSeniority(TDateTime day);
};
