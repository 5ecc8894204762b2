#pragma once

#include <array>

// How leave pay and the equivalent for unused leave were averaged, for the explanation. The system fields
// that compute the averages write here.

// The spans of earlier pay, in the order in which they are explained.
enum AveragedSpan {
    last3Months,
    last6Months,
    last12Months,
    lastQuarter,
    last2Quarters,
    last4Quarters,
    last3FourMonths, // periods of four months each
    lastXMonths,     // as many as the employment or the firm says
    currentEmployments,
    averagedSpans
};

inline constexpr int mostAveragedMonths = 18;

struct AverageOfSpan {
    std::array<int, mostAveragedMonths> MC{}; // its months, the newest first; 0: not counted
    double DPBO = 0, A1BO = 0;                // time and pay taken over from before the system
    double DP = 0, NDP = 0;                   // time worked, and nominal
    double A1 = 0, A3 = 0, A4 = 0;            // pay as computed, at current rates, nominal
};

// "Śr.godzin.url.wypocz."
struct TUW {
    struct Span : AverageOfSpan {
        double SRA1 = 0, SRA3 = 0, SRA4 = 0, SR = 0; // by the unit of time, and together
    };
    int AKTM = 0; // the wage month
    std::array<Span, averagedSpans> spans;
    std::array<bool, 12> BO{}; // which months of the last span walked were taken over
    double NDP = 0, A2AM = 0, SRA2 = 0, AG = 0, SRXM = 0, SRAM = 0;
};

// The average of the wage month alone.
struct TUWPoz {
    int AKTM = 0;
    double DP3MBO = 0, A13MBO = 0, NDP = 0, DP = 0, A2AM = 0, A13M = 0, A33M = 0, SRA13M = 0, SRA33M = 0;
    double SRA2 = 0, SRXM = 0, SRAM = 0, AG = 0;
};

// The equivalent for unused leave.
struct TEU {
    struct Span : AverageOfSpan {
        double SRNDP = 0;                    // the average nominal time of the months counted
        double A1AM = 0, A3AM = 0, SDAM = 0; // of the wage month: the pay, and by the unit of time
        double SD = 0, S = 0;                // of the span by the unit of time, and as a month's amount
    };
    int AKTM = 0;
    std::array<Span, averagedSpans> spans;
    std::array<bool, 12> BO{};
    double DP = 0, NDP = 0, A2AM = 0, AG = 0, WSP = 0, SDEK = 0, GD = 0;
};

// The months of a temporary worker.
struct TUWT {
    struct Month {
        int M = 0, Y = 0; // 0: none
        int DP = 0, GP = 0;
        double A11 = 0, A12 = 0;
    };
    std::array<Month, 36> months;
};

struct LeaveAverages {
    // The annual leave that is paid has begun in an earlier month, so its average counts back from there.
    int monthsSinceLeaveBegan = 0;
    TUW UW;
    TUWPoz UWPoz;
    TEU EU;
    TUWT UWT;
};
