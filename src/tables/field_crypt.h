#pragma once

#include <QByteArray>
#include <QString>

class TField;

// Columns with personal data can be stored coded. While a key is in force, every marked field of the process
// writes its value coded, and every field, marked or not, reads a coded value as the plain one.
//
// A coded value begins with a header of eight bytes that depends on the key, and a byte that shifts all that
// follows. A text then has a byte for its length. This is a stored format, which DecodeFieldSQL reads as
// well.

inline constexpr int codedFieldMark = 8;   // bit of a field's Tag
inline constexpr int codedTextGrowth = 10; // characters that a text is longer when coded

// Once coding is switched off, what is coded already must stay readable. Each row is stored plain again when
// somebody changes it.
enum class FieldKeyUse { readAndWrite, readOnly };

// Sets MainVar::mainFieldKey and mainFieldEncryption and makes the fields follow; an empty key ends the
// coding.
void setFieldKey(QByteArray key, FieldKeyUse use = FieldKeyUse::readAndWrite);
bool writesCoded();

bool isMarkedForCoding(const TField &field);
// A string column that is stored coded now. Tables select it as an expression.
bool isCodedString(const TField &field);

// False, and the text as it was, when a coded byte would be 0: databases cut a text there.
bool EncodeWithKey(QByteArray &text, quint8 shift);
QByteArray DecodeWithKey(QByteArray text, quint8 shift);

// Without a key both give the text itself. An empty text and one of asterisks stay plain; one of more than
// 255 characters is an error.
QString EncodeFieldString(const QString &plain);
QString DecodeFieldString(const QString &text); // every coded string within it
