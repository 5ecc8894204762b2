#pragma once

#include <QString>

#include <vector>

class TComponent;
class TDataSet;
class TField;

// The numbers are what hosts are told.
enum class TFieldType : quint8 {
    Unknown = 0,
    String = 1,
    SmallInt = 2,
    Integer = 3,
    Word = 4,
    Boolean = 5,
    Float = 6,
    Currency = 7,
    BCD = 8,
    Date = 9,
    Time = 10,
    DateTime = 11,
    Bytes = 12,
    VarBytes = 13,
    AutoInc = 14,
    Blob = 15,
    Memo = 16,
    Graphic = 17,
    FmtMemo = 18,
    WideString = 24,
    LargeInt = 25,
    WideMemo = 39,
};

constexpr bool isTextType(TFieldType type) { // plain texts, not memos
    return type == TFieldType::String || type == TFieldType::WideString;
}
constexpr bool isMemoType(TFieldType type) {
    return type == TFieldType::Memo || type == TFieldType::FmtMemo || type == TFieldType::WideMemo;
}
constexpr bool isBlobType(TFieldType type) {
    return isMemoType(type) || type == TFieldType::Blob || type == TFieldType::Graphic;
}
constexpr bool isDateType(TFieldType type) {
    return type == TFieldType::Date || type == TFieldType::Time || type == TFieldType::DateTime;
}

// The description of a column: read from the server at open, or given for a table in memory.
struct TFieldDef {
    QString Name;
    TFieldType DataType = TFieldType::Unknown;
    int Size = 0; // characters of a text, bytes of a binary column
    bool Required = false;
};

class TFieldDefs {
public:
    TFieldDef &Add(const QString &name, TFieldType type, int size = 0, bool required = false);
    int IndexOf(QStringView name) const; // letter case ignored; -1 when there is none
    TFieldDef *Find(QStringView name);   // none when there is none
    void Delete(QStringView name);       // nothing when there is none
    void Clear() { defs.clear(); }

    int Count() const { return int(defs.size()); }
    TFieldDef &operator[](int index) { return defs[size_t(index)]; }
    auto begin() const { return defs.begin(); }
    auto end() const { return defs.end(); }

private:
    std::vector<TFieldDef> defs;
};
