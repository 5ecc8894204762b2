#pragma once

#include <QStringView>

class TDataSet;
class TField;

// An owner has three addresses in one row: the main one, that of his residence (columns "Z_...") and that for
// letters ("K_..."). X_ZOps and X_KOps say which of them follows which.
enum adrOps { adrZAsM = 0, adrZEditable = 1, adrKAsM = 5, adrKAsZ = 6, adrKEditable = 8 };

bool IsAdresFields(QStringView prefix, QStringView fieldName);
void adresFieldsCopy(TDataSet &DataSet, QStringView fromPrefix, QStringView toPrefix);
void ChangeAdres(TDataSet &p_DataSet, adrOps p_AdresOps); // makes the copy that the mode asks for

void keepAddressesInStep(const TField &changed);
