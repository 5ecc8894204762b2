/*
 * Turns the tagged values of hosts into Variant. The tag alone decides how the union is read, and
 * valueOf applies the same conversion to each item of an array. In a call through Shell, the
 * exception for an unknown tag ends up in MainVar::mainLastError and the shared function is not
 * run.
 */
#include "editions/host_variant.h"

#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

static_assert(sizeof(dadeve_variant) == 16);

namespace {

Variant singleValue(const dadeve_variant &given) {
    switch (given.type) {
    case DADEVE_EMPTY:
    case DADEVE_NULL:
        return {};
    case DADEVE_INT8:
        // The byte 200 becomes -56 here and stays 200 under DADEVE_BYTE.
        return int(qint8(given.value.byte));
    case DADEVE_BYTE:
        return int(given.value.byte);
    case DADEVE_INT16:
        return int(given.value.int16);
    case DADEVE_UINT16:
        return int(quint16(given.value.int16));
    case DADEVE_INT32:
    case DADEVE_INT:
        return given.value.int32;
    case DADEVE_UINT32:
    case DADEVE_UINT:
        // Widened because the bits of -1 stand for 4294967295, too large for int.
        return qint64(quint32(given.value.int32));
    case DADEVE_INT64:
        return qint64(given.value.int64);
    case DADEVE_SINGLE:
        return double(given.value.single);
    case DADEVE_DOUBLE:
        return given.value.real;
    case DADEVE_MONEY:
        return Money::fromTenThousandths(given.value.int64);
    case DADEVE_DATE:
        return Variant::dateTime(given.value.real);
    case DADEVE_TEXT:
        return HostArgument<const QString &, Utf16Text>(given.value.text).value;
    case DADEVE_BOOLEAN:
        return given.value.int16 != 0;
    default:
        throw Exception(u"Nieobsługiwany typ wartości: %1"_s.arg(given.type));
    }
}

} // namespace

Variant valueOf(const dadeve_variant &given) {
    if (given.type != DADEVE_ARRAY)
        return singleValue(given);
    // A null array, or one without items, gives an empty array; an array within an array throws.
    const dadeve_array *array = given.value.array;
    Variant::Array values;
    for (int i = 0; array && array->items && i < array->count; ++i)
        values.push_back(singleValue(array->items[i]));
    // Hosts build their keys in one way, however many fields there are.
    return values.size() == 1 ? values.front() : Variant(values);
}
