#include "personnel/employees/employee_features.h"

#include "foundation/lib_general.h"
#include "hr/administration_module.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int featureSlots = 20;

std::vector<int> definedFeatures() {
    RADOTable &definitions = *BDM->CechyT;
    definitions.Reopen();
    definitions._Requery(false, true, true);
    const TableWalk walk(definitions, {.order = u"X_J"_s});
    std::vector<int> features;
    for (definitions.First(); !definitions.Eof(); definitions.Next())
        if (definitions[u"Cecha_pracownicza"].AsBoolean())
            features.push_back(definitions[u"X_I"].AsInteger());
    return features;
}

} // namespace

TField &EmployeeFeatures::featureIn(int slot) const {
    return PracDaneT->FieldByName(QString::asprintf("X_ICechy%02d", slot));
}

TField &EmployeeFeatures::valueIn(int slot) const {
    return PracDaneT->FieldByName(QString::asprintf("X_IWarCechy%02d", slot));
}

int EmployeeFeatures::slotsInUse() const {
    return std::min(PracDaneT[u"X_SkladnikCount"].AsInteger(), featureSlots);
}

int EmployeeFeatures::OdczytajWarCechy(int I_Cechy) const {
    for (int slot = slotsInUse(); slot >= 1; --slot)
        if (featureIn(slot).AsInteger() == I_Cechy)
            return valueIn(slot).AsInteger();
    return 0;
}

void EmployeeFeatures::SetCechyItems() {
    std::vector<int> features = definedFeatures();
    const bool tooMany = features.size() > featureSlots;
    if (tooMany)
        features.resize(featureSlots);

    const bool ownEdit = !PracDaneT->Editing();
    PracDaneT->Edit();
    layOutSlots(features);
    if (ownEdit) {
        const QScopedValueRollback noQuestion(PracDaneT->_BeforePostConfirmation, false);
        PracDaneT->Post();
    }
    if (tooMany)
        Lib::RaiseException(u"Za dużo składników w cechach pracowniczych"_s);
}

void EmployeeFeatures::layOutSlots(const std::vector<int> &features) {
    std::vector<int> values;
    for (const int feature : features)
        values.push_back(OdczytajWarCechy(feature));
    for (size_t i = 0; i < featureSlots; ++i) {
        const int slot = int(i) + 1;
        featureIn(slot).SetAsInteger(i < features.size() ? features[i] : 0);
        if (i < values.size())
            valueIn(slot).SetAsInteger(values[i]);
    }
    PracDaneT[u"X_SkladnikCount"].SetAsInteger(int(features.size()));
}
