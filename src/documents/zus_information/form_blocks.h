#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>

// The blocks of which the monthly and the yearly information for the insured are made. Each is markup for a
// template or for the value of a tag.

// --- Rows of data

QString RMUAWierszSwiadczenia(const QString &code, int days, Money amount, TDateTime from, TDateTime to);
QString RMUAWierszPrzychodu(int year, Money amount); // year 0: the amount alone
QString RMUAWierszOkresuNauczyciela(const QString &load, TDateTime from, TDateTime to);

// --- Parts of the form; their tags are those that both documents have

QString RMUADanePlatnika();
QString RMUADaneUbezpieczonego();
QString RMUAOkresIOddzialNFZ(const QString &period, const QString &nfz);
QString RMUAOddzialNFZ(const QString &nfz);
QString RMUAKodTytulu(const QString &code);
QString RMUAPodpis();

// The contributions due for a month. The yearly information has two months on a page, whose tags end with 1
// and 2; the monthly one has an empty suffix.
enum class InsuranceSection { main, maternity, childcare };
QString RMUAZestawienieSkladek(InsuranceSection section, const QString &suffix = {});
