#pragma once

#include <QStringList>

// "3,5,8": keys as the IN of a statement takes them.
template <typename Numbers>
QString joinedNumbers(const Numbers &numbers) {
    QStringList texts;
    for (const int number : numbers)
        texts += QString::number(number);
    return texts.join(u',');
}
