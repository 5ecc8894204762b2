#include "payroll/lists/list_definition.h"

#include "platform/dataset/dataset.h"

ListDefinition ListDefinition::ofRow(const TDataSet &row) {
    return {.X_I = row[u"X_I"].AsInteger(),
            .Nazwa = row[u"Nazwa"].AsString(),
            .Aktywna = row[u"Aktywna"].AsBoolean(),
            .X_DBL = row[u"X_DBL"].AsBoolean(),
            .X_MAIN = row[u"X_MAIN"].AsBoolean(),
            .X_NOKART = row[u"X_NOKART"].AsBoolean(),
            .X_NOKASA = row[u"X_NOKASA"].AsBoolean(),
            .X_NOPOTR = row[u"X_NOPOTR"].AsBoolean(),
            .X_TylkoAlim = row[u"X_TylkoAlim"].AsBoolean(),
            .AOZ = row[u"AOZ"].AsBoolean(),
            .X_IAngaz = row[u"X_IAngaz"].AsInteger(),
            .X_RodzOpod = row[u"X_RodzOpod"].AsInteger(),
            .netPayComponent =
                row[u"X_NiestNetto"].AsBoolean() ? row[u"X_NiestNettoISkladnik"].AsInteger() : 0,
            .layout = ListLayout::of(row),
            .print = {.Indywid = row[u"Indywid"].AsBoolean(),
                      .Il_kol = row[u"Il_kol"].AsInteger(),
                      .Forma = row[u"Forma"].AsInteger(),
                      .Zaw_wiersz = row[u"Zaw_wiersz"].AsBoolean(),
                      .LND = row[u"LND"].AsBoolean()}};
}
