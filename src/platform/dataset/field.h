#pragma once

#include "platform/dataset/component.h"
#include "platform/dataset/field_def.h"
#include "platform/system/variant.h"

#include <functional>

class TDataSet;

enum class TFieldKind : quint8 { Data = 0, Calculated = 1, Lookup = 2, InternalCalc = 3, Aggregate = 4 };

// One column of a dataset, read and written in its current row. Fields are made while the dataset is closed,
// by a module (they then stay over every open and close) or by the dataset itself for the time it is open:
//
//     TField *field = TField::Create(TFieldType::String, module);
//     field->FieldName = u"NAZWA"_s;
//     field->Size = 40;
//     field->SetDataSet(table);
//
// Plain members are read at the next open or access; what acts at once has a Set function.
class TField : public TComponent {
public:
    // The kind that fits the type: TBlobField for memos, pictures and blobs.
    static TField *Create(TFieldType type, TComponent *owner);
    ~TField() override;

    QString FieldName; // the column; set it before SetDataSet, which makes the field known by it
    int Size = 0;      // characters of a text, bytes of a binary field
    bool Required = false;
    bool ReadOnly = false;
    QString Origin; // an SQL expression that gives the value in place of the column
    QString EditMask;
    QString DisplayFormat; // mask for showing a number or moment
    TFieldKind FieldKind = TFieldKind::Data;
    // A lookup field shows LookupResultField of the row of LookupDataSet whose LookupKeyFields equal
    // KeyFields.
    QString KeyFields, LookupKeyFields, LookupResultField;
    ComponentPointer<TDataSet> LookupDataSet;

    // The text shown for the value and the value meant by a text. OnSetText assigns the field itself.
    std::function<void(TField &Sender, QString &Text, bool DisplayText)> OnGetText;
    std::function<void(TField &Sender, const QString &Text)> OnSetText;
    // Before and after every assignment, an equal value and a row being filled included. OnValidate refuses
    // by an exception.
    std::function<void(TField &Sender)> OnValidate;
    std::function<void(TField &Sender)> OnChange;

    TFieldType DataType() const { return type; }
    void Widen(); // a string becomes a wide string, a memo a wide memo
    TDataSet *DataSet() const { return dataSet; }
    void SetDataSet(TDataSet *newDataSet);     // both datasets must be closed; none takes the field out
    int Index() const;                         // position among the dataset's fields
    int FieldNo() const { return column + 1; } // position of the column in the result, from 1; 0 for none
    QString DisplayLabel() const { return label.isEmpty() ? FieldName : label; }
    void SetDisplayLabel(const QString &text) { label = text; }
    int DisplayWidth() const;
    void SetDisplayWidth(int width) { displayWidth = width; } // 0: by the type and size

    // A conversion that makes no sense throws. Null reads as 0, false and the empty text.
    bool IsNull() const { return Value().isNull(); }
    Variant Value() const; // by the type: bool, qint64, double, Money, DateTimeValue, QString, QByteArray
    QString AsString() const;
    int AsInteger() const;
    qint64 AsLargeInt() const;
    bool AsBoolean() const;
    double AsFloat() const;
    Money AsCurrency() const;
    TDateTime AsDateTime() const;
    QByteArray AsBytes() const;
    QString Text() const;        // for editing, through OnGetText
    QString DisplayText() const; // for showing, through OnGetText

    // Only in a row being edited or inserted, else an error.
    void Clear() { SetValue({}); }
    void SetValue(const Variant &value);
    void SetAsString(const QString &value);
    void SetAsInteger(int value) { SetValue(value); }
    void SetAsLargeInt(qint64 value) { SetValue(value); }
    void SetAsBoolean(bool value) { SetValue(value); }
    void SetAsFloat(double value) { SetValue(value); }
    void SetAsCurrency(Money value) { SetValue(value); }
    void SetAsDateTime(TDateTime value) { SetValue(DateTimeValue{value}); }
    void SetAsBytes(const QByteArray &value) { SetValue(value); }
    void SetText(const QString &text); // through OnSetText

protected:
    TField(TFieldType type, TComponent *owner) : TComponent(owner), type(type) {}

private:
    friend class TDataSet;

    Variant readable(const Variant &stored) const; // in the field's type, decoded

    TFieldType type;
    TDataSet *dataSet = nullptr;
    int column = -1;        // of the open result
    bool automatic = false; // made by the dataset for the time it is open
    QString label;
    int displayWidth = 0;
    const Variant *proposed = nullptr; // what OnValidate is asked about
    // Of a calculated or lookup field in the current row; a lookup is made when it is first asked for.
    mutable Variant computed;
    mutable bool isComputed = false;
};

// Memos, pictures and other blobs.
class TBlobField : public TField {
public:
    QByteArray SaveToStream() const { return AsBytes(); }
    void LoadFromStream(const QByteArray &content) { SetAsBytes(content); }
    void SaveToFile(const QString &fileName) const;
    void LoadFromFile(const QString &fileName);

private:
    friend class TField;
    using TField::TField;
};

// How stored texts and blobs become what callers read, and back, for every field of the process. A system
// that keeps columns coded sets these; unset, values are read and written as they lie in the database. Called
// for fields of type String and for blobs and memos; a memo's bytes are its text in code page 1250.
struct TFieldCoding {
    std::function<QString(const TField &, const QString &stored)> decodeText;
    std::function<QString(const TField &, const QString &plain)> encodeText;
    std::function<QByteArray(const TField &, const QByteArray &stored)> decodeBlob;
    std::function<QByteArray(const TField &, const QByteArray &plain)> encodeBlob;
};
extern TFieldCoding fieldCoding;
