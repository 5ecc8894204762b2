#pragma once

#include <QString>

// What the six digits of an insurance title code mean on paper: "0110" the title, then one digit for the
// right to a pension and one for the degree of disability. Unknown codes mean nothing.
QString RMUARozkodujTytul(const QString &Kod);
QString RMUAOpisPrawaDoEmerytury(QChar Cyfra);
QString RMUAOpisNiepelnosprawnosci(QChar Cyfra);
