/*
 * Gives the display text of a code, or nothing where that text is the error word.
 */
#include "documents/values/code_word.h"

#include "platform/dataset/field.h"

QString codeWord(const TField &code) {
    const QString word = code.DisplayText();
    return word == u"<błędna wartość>" ? QString() : word;
}
