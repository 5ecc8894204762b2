// Values of the current row, and finding rows by values.

#include "platform/dataset/data_source.h"
#include "platform/dataset/dataset.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

#include <algorithm>

using namespace Qt::StringLiterals;

// --- Reading and assigning, for fields

Variant TDataSet::storedValue(const TField &field) const {
    CatchUp();
    if (!recordset || (empty && state == TDataSetState::Browse))
        return {};
    if (field.column >= 0)
        return recordset->value(field.column);
    if (field.FieldKind == TFieldKind::Lookup && !field.isComputed) {
        field.isComputed = true; // first: a lookup that leads back here must end
        field.computed = lookupValue(field);
    }
    return field.computed;
}

Variant TDataSet::lookupValue(const TField &field) const {
    TDataSet *table = field.LookupDataSet;
    if (!table || !table->Active())
        return {};
    Variant::Array key;
    for (const QString &name : field.KeyFields.split(u';', Qt::SkipEmptyParts)) {
        key.push_back(FieldByName(name).Value());
        if (key.back().isNull())
            return {};
    }
    if (key.empty())
        return {};
    return table->Lookup(field.LookupKeyFields, key.size() == 1 ? key.front() : Variant(key),
                         field.LookupResultField);
}

void TDataSet::checkCanAssign(const TField &field) const {
    checkActive();
    if (state == TDataSetState::CalcFields && field.FieldKind != TFieldKind::Data)
        return;
    checkEditing();
    if (field.ReadOnly)
        throw DatabaseError(u"Field '%1' cannot be modified"_s.arg(field.DisplayLabel()));
}

void TDataSet::assign(TField &field, const Variant &value) {
    if (field.column >= 0) {
        recordset->setValue(field.column, value);
        modified = true;
    } else {
        field.computed = value;
        field.isComputed = true;
    }
    if (state == TDataSetState::CalcFields)
        return;
    const QScopedValueRollback busy(inOwnStep, true);
    if (AutoCalcFields && field.column >= 0)
        calculate();
    if (field.OnChange) {
        const QScopedValueRollback atWork(RulesAtWork, RulesAtWork + 1);
        field.OnChange(field);
    }
    tell(TDataChange::Value, &field);
}

void TDataSet::SetStateFieldValue(TDataSetState, TField &Field, const Variant &Value) {
    checkActive();
    if (Field.column < 0)
        Field.computed = Value;
    else
        recordset->updateValue(Field.column, Value);
}

void TDataSet::calculate() {
    if (!calculates)
        return;
    for (TField *field : fields) {
        field->computed = {};
        field->isComputed = false;
    }
    if (empty && state != TDataSetState::Insert)
        return;
    const QScopedValueRollback calculating(state, TDataSetState::CalcFields);
    DoOnCalcFields();
}

// --- Filter

void TDataSet::SetFilter(const QString &text) {
    if (filterText == text)
        return;
    if (Active() && filtered) {
        leaveRow();
        recordset->setFilter(text);
    }
    filterText = text;
    if (Active() && filtered)
        First();
}

void TDataSet::SetFiltered(bool on) {
    if (filtered == on)
        return;
    if (Active()) {
        leaveRow();
        recordset->setFilter(on ? filterText : QString());
    }
    filtered = on;
    if (Active())
        First();
}

bool TDataSet::isAccepted() {
    if (!filtered || !OnFilterRecord)
        return true;
    const QScopedValueRollback looking(state, TDataSetState::Filter);
    bool accept = true;
    OnFilterRecord(*this, accept);
    return accept;
}

bool TDataSet::Shows(ado::Recordset::Bookmark row) {
    if (!Recordset()->shows(row))
        return false;
    if (!filtered || !OnFilterRecord || !recordset->hasRow())
        return true;
    const auto back =
        qScopeGuard([this, start = recordset->bookmark()] { recordset->moveToBookmark(start); });
    recordset->moveToBookmark(row);
    return isAccepted();
}

// --- Finding

namespace {

struct KeyPart {
    int column;
    Variant value;
    bool partial;
};

std::vector<KeyPart> keyParts(const TDataSet &dataSet, const QString &fields, const Variant &values,
                              bool partial) {
    const QStringList names = fields.split(u';', Qt::SkipEmptyParts);
    const bool several = values.holds<Variant::Array>();
    if (size_t(names.size()) != (several ? values.toArray().size() : 1))
        throw DatabaseError(u"%1: Key fields and key values differ in number"_s.arg(dataSet.Name));
    std::vector<KeyPart> parts;
    for (const QString &name : names) {
        const int column = dataSet.FieldByName(name).FieldNo() - 1;
        if (column < 0)
            throw DatabaseError(u"%1: Field '%2' is no column to search"_s.arg(dataSet.Name, name));
        const bool last = parts.size() + 1 == size_t(names.size()); // a partial key is open at its end only
        parts.push_back({column, several ? values.toArray()[parts.size()] : values, partial && last});
    }
    return parts;
}

ado::RowFilter conditionOf(const ado::Recordset &rows, const std::vector<KeyPart> &parts) {
    ado::RowFilter condition;
    for (const KeyPart &part : parts)
        rows.require(condition, part.column, part.value, part.partial);
    return condition;
}

// The search ignores letter case; this doesn't.
bool hasExactTexts(const ado::Recordset &rows, const std::vector<KeyPart> &parts) {
    return std::ranges::all_of(parts, [&](const KeyPart &part) {
        const Variant value = rows.value(part.column);
        if (!part.value.holds<QString>() || !value.holds<QString>())
            return true;
        return part.partial ? value.as<QString>().startsWith(part.value.as<QString>()) : value == part.value;
    });
}

} // namespace

bool TDataSet::Locate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options) {
    leaveRow();
    const std::vector<KeyPart> parts = keyParts(*this, KeyFields, KeyValues, Options.PartialKey);
    const ado::RowFilter condition = conditionOf(*recordset, parts);
    DoBeforeScroll();
    checkActive();
    const auto start = recordset->hasRow() ? std::optional(recordset->bookmark()) : std::nullopt;
    for (qsizetype from = 0; recordset->find(condition, from); from = recordset->row() + 1) {
        if ((!Options.CaseInsensitive && !hasExactTexts(*recordset, parts)) || !isAccepted())
            continue;
        empty = atBegin = atEnd = false;
        showRow(TDataChange::Moved);
        DoAfterScroll();
        return true;
    }
    if (start)
        recordset->moveToBookmark(*start);
    return false;
}

Variant TDataSet::Lookup(const QString &KeyFields, const Variant &KeyValues, const QString &ResultFields) {
    checkActive();
    const auto row =
        recordset->findAny(conditionOf(*recordset, keyParts(*this, KeyFields, KeyValues, false)));
    if (!row)
        return {};
    Variant::Array results;
    for (const QString &name : ResultFields.split(u';', Qt::SkipEmptyParts))
        results.push_back(valueInRow(FieldByName(name), *row));
    return results.size() == 1 ? results.front() : Variant(results);
}

Variant TDataSet::valueInRow(const TField &field, ado::Recordset::Bookmark row) {
    if (field.column >= 0)
        return field.readable(recordset->valueIn(row, field.column));

    Variant value;
    auto rows = recordset->clone();
    rows->moveToBookmark(row);
    lookInto(std::move(rows), [&] {
        calculate();
        value = field.Value();
    });
    return value;
}

void TDataSet::lookInto(std::unique_ptr<ado::Recordset> rows, const std::function<void()> &look) {
    std::vector<std::pair<Variant, bool>> computed;
    for (TField *each : fields)
        computed.emplace_back(each->computed, each->isComputed);
    const QScopedValueRollback browsing(state, TDataSetState::Browse);
    const QScopedValueRollback there(empty, false);
    std::swap(recordset, rows);
    const auto back = qScopeGuard([&] {
        std::swap(recordset, rows);
        for (size_t i = 0; i < fields.size(); ++i)
            std::tie(fields[i]->computed, fields[i]->isComputed) = std::move(computed[i]);
    });
    look();
}

void TDataSet::LookAlong(int from, int direction, const std::function<bool(int number)> &Look) {
    checkActive();
    lookInto(recordset->snapshot(), [&] {
        for (int number = from; number > 0 && number <= recordset->rowCount(); number += direction) {
            recordset->moveTo(number - 1);
            if (!isAccepted())
                continue;
            calculate();
            if (!Look(number))
                return;
        }
    });
}
