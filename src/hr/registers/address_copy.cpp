/*
 * Copies the stored fields of one address to those of another in the same row, pairing them by a
 * letter in the field name.
 */
#include "hr/registers/address_copy.h"

#include "personnel/personnel_module.h"

void AddressCopy::adresFieldsCopy(QChar s, QChar d) {
    constexpr QStringView referenceMark = u"X_I_";
    RADOTable &row = *PDM->AdresT;
    for (size_t i = 0; i < row.Fields().size(); ++i) {
        const TField &source = *row.Fields()[i];
        const QString &name = source.FieldName;
        // The letter stands first or right after the mark: from A to B, A_x goes to B_x and
        // X_I_A_x to X_I_B_x. Shorter names are passed over before their letters are read.
        const qsizetype letter = name.startsWith(referenceMark) ? referenceMark.size() : 0;
        if (name.size() < letter + 2 || name[letter] != s || name[letter + 1] != u'_' ||
            source.FieldKind != TFieldKind::Data || !source.Origin.isEmpty())
            continue;
        TField *target = row.FindField(QString(name).replace(letter, 1, d));
        if (!target || target->AsString() == source.AsString())
            continue;
        row.Edit();
        target->SetAsString(source.AsString());
    }
}
