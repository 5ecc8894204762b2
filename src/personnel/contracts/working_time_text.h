#pragma once

#include <QString>

class TDataSet;

// How documents write a contract's share of full time.

enum etoOps { etoStandard, etoWeek, etoMonth, etoWords, etoShort };
enum wcpOps { wcpUmowa, wcpSwiadectwo }; // for a contract, or for a certificate of employment

// Etat_okres: the numerator may be the hours of a week or a month, and the denominator those of full time.
enum class HoursOf { nothing, week, month };

struct WorkingTime {
    double numerator = 0, denominator = 0;
    HoursOf hours = HoursOf::nothing;
};
WorkingTime workingTimeOf(const TDataSet &contract);

// A share that is a number of eighths gets its lowest terms: 20/40 becomes 1/2. False for any other.
bool UproscWymiar(double &etl, double &etm);

// "8/8 (pełny wymiar)", "1/2 tj. 20 godzin tygodniowo", "pół etatu". Empty without a denominator.
QString workingTimeText(WorkingTime time, etoOps style, wcpOps document, bool simplify);
