#pragma once

class TDataSet;
class TField;

// Checks of numbers that firms, owners and their families share.

// For OnValidate.
void validateNipField(TField &nip);
void validatePeselField(TField &pesel);

// For OnChange of a PESEL: sets Data_urodzenia of the same row, when the number tells it.
void takeBirthDateFromPesel(TField &pesel);

void checkPersonalNumbers(TDataSet &people); // gives its NIP and PESEL these three handlers

// Before a row with KontoZus and NIP is posted. Only an account of another tax number can be insisted on.
void checkZusAccount(TDataSet &payer);
