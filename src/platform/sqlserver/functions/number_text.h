#pragma once

#include <QByteArray>

#include <optional>

namespace sqlserver {

// Numbers as the server reads and writes them: always with a point, whatever the region. Blanks around a
// number don't count, and an empty text is 0.

bool isWholeText(QByteArrayView text);
std::optional<qint64> readWhole(QByteArrayView text); // none also when it is too big
std::optional<double> readReal(QByteArrayView text);
std::optional<double> readNumeric(QByteArrayView text); // no exponent, and not empty
std::optional<qint64> readMoney(QByteArrayView text);   // ten-thousandths; "$" and commas are passed over

QByteArray realText(double number, int style);          // usually six digits: "8", "1.23457e+006"
QByteArray numericText(double number, int scale);       // "8.50"
QByteArray moneyText(qint64 tenThousandths, int style); // "1234.50"; style 1: "1,234.50"; 2: "1234.5000"

} // namespace sqlserver
