/*
 * Translates between server column types and field types by one table of pairs, searched from the
 * front in both directions. Where a type stands in several pairs the first one decides, so their
 * order matters.
 */
#include "platform/ado/column_type.h"

#include <algorithm>

namespace {

// The first row of a field type gives its column type.
constexpr std::pair<TFieldType, ado::Type> types[] = {
    {TFieldType::String, ado::Type::VarChar},      {TFieldType::String, ado::Type::Char},
    {TFieldType::WideString, ado::Type::NVarChar}, {TFieldType::WideString, ado::Type::NChar},
    {TFieldType::SmallInt, ado::Type::SmallInt},   {TFieldType::Word, ado::Type::Int},
    {TFieldType::Word, ado::Type::TinyInt},        {TFieldType::Integer, ado::Type::Int},
    {TFieldType::AutoInc, ado::Type::Int},         {TFieldType::LargeInt, ado::Type::BigInt},
    {TFieldType::Boolean, ado::Type::Bit},         {TFieldType::Float, ado::Type::Float},
    {TFieldType::Float, ado::Type::Real},          {TFieldType::BCD, ado::Type::Numeric},
    {TFieldType::Currency, ado::Type::Money},      {TFieldType::Currency, ado::Type::SmallMoney},
    {TFieldType::DateTime, ado::Type::DateTime},   {TFieldType::DateTime, ado::Type::SmallDateTime},
    {TFieldType::Date, ado::Type::DateTime},       {TFieldType::Time, ado::Type::DateTime},
    {TFieldType::Memo, ado::Type::Text},           {TFieldType::Memo, ado::Type::VarCharMax},
    {TFieldType::FmtMemo, ado::Type::Text},        {TFieldType::WideMemo, ado::Type::NVarCharMax},
    {TFieldType::WideMemo, ado::Type::NText},      {TFieldType::Bytes, ado::Type::Binary},
    {TFieldType::VarBytes, ado::Type::VarBinary},  {TFieldType::Blob, ado::Type::Image},
    {TFieldType::Blob, ado::Type::VarBinaryMax},   {TFieldType::Graphic, ado::Type::Image},
};

} // namespace

TFieldType fieldTypeOf(const ado::Column &column) {
    // Int stands in several pairs, the first of them for Word, so the search below would never
    // give Integer or AutoInc.
    if (column.type == ado::Type::Int)
        return column.identity ? TFieldType::AutoInc : TFieldType::Integer;
    // The earlier pair wins: Text becomes Memo rather than FmtMemo, Image becomes Blob rather than
    // Graphic, and DateTime stays DateTime though Date and Time use it too.
    const auto *found = std::ranges::find(types, column.type, &std::pair<TFieldType, ado::Type>::second);
    return found == std::end(types) ? TFieldType::Unknown : found->first;
}

ado::Type columnTypeOf(TFieldType type) {
    // The way back isn't always the same: TinyInt is read as Word, but Word is sent as Int. A
    // field type without a pair gives Unknown.
    const auto *found = std::ranges::find(types, type, &std::pair<TFieldType, ado::Type>::first);
    return found == std::end(types) ? ado::Type::Unknown : found->second;
}
