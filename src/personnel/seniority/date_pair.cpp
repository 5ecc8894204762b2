/*
 * Keeps two date fields in order: a change of one moves the other when they would cross.
 */
#include "personnel/seniority/date_pair.h"

#include "platform/dataset/dataset.h"

void DataOdChange(TField &Sender, QStringView sDo) {
    TField &end = Sender.DataSet()->FieldByName(sDo);
    if (Sender.IsNull()) {
        if (!end.IsNull())
            end.Clear();
    } else if (Sender.AsDateTime() > end.AsDateTime()) {
        end.SetAsDateTime(Sender.AsDateTime());
    }
}

void DataDoChange(TField &Sender, QStringView sOd) {
    TField &start = Sender.DataSet()->FieldByName(sOd);
    // Clearing the end leaves the start alone.
    if (!Sender.IsNull() && Sender.AsDateTime() < start.AsDateTime())
        start.SetAsDateTime(Sender.AsDateTime());
}

void bindDatePair(TField &from, TField &to) {
    // Keeps the partner's name and finds it through the sender's dataset, so both fields must
    // share one dataset.
    from.OnChange = [name = to.FieldName](TField &sender) { DataOdChange(sender, name); };
    to.OnChange = [name = from.FieldName](TField &sender) { DataDoChange(sender, name); };
}
