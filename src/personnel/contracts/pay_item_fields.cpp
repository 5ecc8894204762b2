/*
 * Builds the two-digit column name of a numbered item and hands out its fields: item 7 gives
 * X_ISkl07, X_07Zadany and X_07Wyliczony.
 */
#include "personnel/contracts/pay_item_fields.h"

#include "platform/dataset/dataset.h"

PayItem payItem(const TDataSet &contract, int number) {
    return {numberedField(contract, u"X_ISkl%1", number), numberedField(contract, u"X_%1Zadany", number),
            numberedField(contract, u"X_%1Wyliczony", number)};
}

// Held between 0 and 20, so a loop up to it asks for no column beyond the last item.
int payItemCount(const TDataSet &contract) {
    return std::clamp(contract[u"X_SkladnikCount"].AsInteger(), 0, mostPayItems);
}

QString numberedColumn(QStringView pattern, int number) {
    return pattern.arg(QString::number(number).rightJustified(2, u'0'));
}

TField &numberedField(const TDataSet &row, QStringView pattern, int number) {
    return row.FieldByName(numberedColumn(pattern, number));
}
