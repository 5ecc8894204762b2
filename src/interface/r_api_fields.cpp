#include "interface/r_api_fields.h"

#include "foundation/lib_codes.h"
#include "interface/column_rights.h"
#include "interface/field_access.h"
#include "interface/r_api_modules.h"
#include "interface/raw_field_data.h"
#include "main/users/scrambled_fields.h"
#include "tables/notes_of_edit.h"
#include "tables/rado_edit_support.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace RApi {

namespace {

template <typename Result, typename Read>
Result reading(const InExport &call, Read read) {
    return onField(call, Result(), [&](RADOTable &, TField &field) {
        checkReadable(field);
        return read(field);
    });
}

template <typename Wording, typename Write>
bool writing(const InExport &call, const Wording &wording, Write write) {
    return onField(call, false, wording, [&](RADOTable &table, TField &field) {
        checkWritable(field);
        noteOfEdit<SetByHost>(table).any = true;
        write(table, field);
        return true;
    });
}

template <typename Wording>
bool assign(const InExport &call, const Wording &wording, const Variant &value, bool scrambled = false) {
    return writing(call, wording, [&](RADOTable &table, TField &field) {
        // Scrambling depends on the length: cut to its column, a password would become one that nobody knows.
        if (scrambled && isTextType(field.DataType()) && field.Size > 0 &&
            value.toString().size() > field.Size)
            throw Exception(
                u"Tekst w polu %1 może mieć najwyżej %2 znaków"_s.arg(field.FieldName).arg(field.Size));
        if (scrambled)
            checkPasswordLetters(value.toString());
        const QString name = field.FieldName; // a rule may reopen the table, and the field goes with that
        {
            const QScopedValueRollback byHost(TDataSet::RulesAtWork, 0);
            field.SetValue(scrambled ? CodeString(value.toString()) : value);
        }
        if (!ApiActive)
            return;
        table.CalcUserFields(rado::fieldChangeFields);
        table.DoUserTriggers(rado::fieldChangeTrigger, name);
    });
}

QString textIn(const TField &field) {
    const bool isCode = field.DataType() == TFieldType::SmallInt && field.OnGetText;
    return isCode ? field.DisplayText() : field.AsString();
}

TBlobField &blobOf(TField &field) {
    auto *blob = dynamic_cast<TBlobField *>(&field);
    if (!blob)
        throw Exception(u"Pole %1 nie jest polem typu BLOB"_s.arg(field.FieldName));
    return *blob;
}

template <typename Bytes>
Bytes *given(Bytes *buffer) {
    if (!buffer)
        throw Exception(u"Brak bufora"_s);
    return buffer;
}

} // namespace

// --- Reading

bool GetTableFieldAsString(int Handle, const QString &Name, QString &Value) {
    return reading<bool>({u"GetTableFieldAsString", Handle, Name}, [&](const TField &field) {
        Value = textIn(field);
        return true;
    });
}

bool GetTableFieldAsDecodedString(int Handle, const QString &Name, QString &Value) {
    return reading<bool>({u"GetTableFieldAsString", Handle, Name}, [&](const TField &field) {
        Value = isScrambled(field) ? field.DisplayText() : DecodeString(textIn(field));
        return true;
    });
}

int GetTableFieldAsInteger(int Handle, const QString &Name) {
    return reading<int>({u"GetTableFieldAsInteger", Handle, Name}, std::mem_fn(&TField::AsInteger));
}

bool GetTableFieldAsBoolean(int Handle, const QString &Name) {
    return reading<bool>({u"GetTableFieldAsBoolean", Handle, Name}, std::mem_fn(&TField::AsBoolean));
}

bool GetTableFieldIsNull(int Handle, const QString &Name) {
    return reading<bool>({u"GetTableFieldIsNull", Handle, Name}, std::mem_fn(&TField::IsNull));
}

TDateTime GetTableFieldAsDate(int Handle, const QString &Name) {
    return reading<TDateTime>({u"GetTableFieldAsDate", Handle, Name}, std::mem_fn(&TField::AsDateTime));
}

double GetTableFieldAsFloat(int Handle, const QString &Name) {
    return reading<double>({u"GetTableFieldAsFloat", Handle, Name}, std::mem_fn(&TField::AsFloat));
}

bool GetTableFieldAsBytes(int Handle, const QString &Name, void *Buffer) {
    return reading<bool>({u"GetTableFieldAsBytes", Handle, Name}, [&](const TField &field) {
        readRawData(field, given(Buffer));
        return true;
    });
}

bool GetTableFieldAsBlob(int Handle, const QString &Name, void *Buffer, int Length) {
    return reading<bool>({u"GetTableFieldAsBlob", Handle, Name}, [&](TField &field) {
        if (Length > 0)
            std::ranges::copy(blobOf(field).SaveToStream().left(Length), static_cast<char *>(given(Buffer)));
        return true;
    });
}

bool GetTableFieldToFile(int Handle, const QString &Name, const QString &FileName) {
    return reading<bool>({u"GetTableFieldToFile", Handle, Name}, [&](TField &field) {
        blobOf(field).SaveToFile(FileName);
        return true;
    });
}

// --- Writing

bool SetTableFieldAsString(int Handle, const QString &Name, const QString &Value) {
    const InExport call{u"SetTableFieldAsString", Handle, Name};
    return assign(call, call, Value);
}

bool SetTableFieldAsCodedString(int Handle, const QString &Name, const QString &Value) {
    const InExport call{u"SetTableFieldAsString", Handle, Name};
    return assign(call, call, Value, true);
}

bool SetTableFieldAsInteger(int Handle, const QString &Name, int Value) {
    return assign({u"SetTableFieldAsInteger", Handle, Name}, bareText, Value);
}

bool SetTableFieldAsBoolean(int Handle, const QString &Name, bool Value) {
    return assign({u"SetTableFieldAsBoolean", Handle, Name}, bareText, Value);
}

bool SetTableFieldClear(int Handle, const QString &Name) {
    return assign({u"SetTableFieldClear", Handle, Name}, bareText, {});
}

bool SetTableFieldAsDate(int Handle, const QString &Name, TDateTime Value) {
    return assign({u"SetTableFieldAsDate", Handle, Name}, bareText, Variant::dateTime(Value));
}

bool SetTableFieldAsFloat(int Handle, const QString &Name, double Value) {
    return assign({u"SetTableFieldAsFloat", Handle, Name}, bareText, Value);
}

bool SetTableFieldAsBytes(int Handle, const QString &Name, const void *Buffer) {
    return writing({u"SetTableFieldAsBytes", Handle, Name}, bareText,
                   [&](RADOTable &, TField &field) { writeRawData(field, given(Buffer)); });
}

bool SetTableFieldAsBlob(int Handle, const QString &Name, const void *Buffer, int BufferSize) {
    return writing({u"SetTableFieldAsBlob", Handle, Name}, bareText, [&](RADOTable &, TField &field) {
        if (BufferSize > 0)
            blobOf(field).LoadFromStream(QByteArray(static_cast<const char *>(given(Buffer)), BufferSize));
    });
}

bool SetTableFieldFromFile(int Handle, const QString &Name, const QString &FileName) {
    const InExport call{u"SetTableFieldFromFile", Handle, Name};
    return writing(call, call, [&](RADOTable &, TField &field) {
        if (FileName.isEmpty())
            field.Clear();
        else
            blobOf(field).LoadFromFile(FileName);
    });
}

} // namespace RApi
