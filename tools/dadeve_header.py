#!/usr/bin/env python3
"""Writes include/dadeve.h from include/dadeve10.h and the words of src/editions/exports.inc.

    dadeve_header.py [--check]      with --check it writes nothing and fails when the file is out of date
"""
import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).resolve().parent.parent
WIDTH = 110

OPENING = """\
/* DADEve: payroll, HR and work time for a host program with texts in code page 1250. Plain C; every type has a
 * fixed size. A host uses either this library or DADEve10, whose functions have the same names, and includes the
 * header of that one alone. Programs of both kinds work on one installation. In one process they ask the library
 * that they have loaded for each function (dlsym).
 *
 * The order of work: ConnectBin, LoginUser, ConnectDaneX, tables and fields, ApiFinalize. The library has one
 * session for each process and no locks: call it from one thread at a time.
 *
 * No exception leaves a function. One that fails gives the answer named after "failure:" and leaves its
 * reason, in Polish, for GetLastError. Functions marked [clears] forget an older reason when they begin;
 * after the others it may still be there.
 *
 * Texts, names of files too, are zero-terminated: char in code page 1250, dadeve_char in UTF-16; a null pointer
 * reads as the empty text. A text result is copied into the caller's buffer; with a null buffer it is dropped.
 * Results in char are copied whole, so the buffer must be large enough.
 *
 * Where a function stands here with and without a W, the two differ in their texts alone. For letters that
 * code page 1250 lacks both give the nearest ones, or "?". The one with the W gives at most 16383 letters and
 * the terminator, GetTableFieldAsMemoW 131071. So do TableAkcjeClickW, GetTableFieldNameFromNrW,
 * GetTableFieldDispNameW, GetTableFieldAsDecodedStringW and GetListaWalutW. All others with a W keep every
 * letter and give the text whole.
 *
 * tools/dadeve_header.py writes this file: change dadeve10.h.
 */
"""


def wrapped(declaration):
    """A declaration on lines of the usual width, its arguments below each other."""
    start, arguments = declaration.split("(", 1)
    line, lines = start + "(", []
    indent = " " * len(line)
    for argument in arguments.split(", "):
        piece = argument if argument.endswith(";") else argument + ","
        if line.strip() and line != start + "(" and len(line) + 1 + len(piece) > WIDTH:
            lines.append(line)
            line = indent + piece
        else:
            line += piece if line in (start + "(", indent) else " " + piece
    return "\n".join(lines + [line])


def declarations(word, declaration):
    """What the earlier edition has in place of one function, by its row's word."""
    if word == "NO_TEXT":
        return [wrapped(declaration)]
    in_bytes = wrapped(declaration.replace("dadeve_char", "char"))
    with_w = wrapped(re.sub(r"(\w+)\(", r"\1W(", declaration, count=1))
    return {"TEXT": [in_bytes, with_w], "MEMO": [in_bytes, with_w], "NEWER": []}.get(word, [with_w])


def header():
    source = (ROOT / "include/dadeve10.h").read_text("utf-8")
    rows = re.findall(r"^(\w+)\((\w+), \d+\)$", (ROOT / "src/editions/exports.inc").read_text("utf-8"), re.M)
    words = {name: word for word, name in rows}
    only_wide = "|".join(name for name, word in words.items() if word in ("WIDE", "W_ONLY"))

    text = OPENING + source[source.index("#ifndef DADEVE10_H"):].replace("DADEVE10_H", "DADEVE_H")
    text = text.replace("pages in HTML (UTF-16)", "pages in HTML (8-bit)")
    text = text.replace("""(kind 1: SQL Server). Where columns are coded, the host's folder must hold a "Dididiz.ini"
 * with""", """(kind 1: SQL Server, 2: DB2, 3: Oracle). Where columns are coded, the host's folder must
 * hold a "Dididiz.ini" with""")
    # A comment stands right above its function; above one that is missing here it goes too.
    found = re.compile(r"((?:^/\*(?:(?!\*/).)*\*/\n)?)^(DADEVE_API [^;]*?(\w+)\([^;]*\);)\n", re.M | re.S)

    def replaced(match):
        comment, declaration, name = match.groups()
        comment = re.sub(rf"\b({only_wide})\b", r"\1W", comment)
        own = declarations(words[name], " ".join(declaration.split()))
        return comment + "".join(line + "\n" for line in own) if own else ""

    return found.sub(replaced, text)


if __name__ == "__main__":
    file = ROOT / "include/dadeve.h"
    if "--check" in sys.argv:
        if file.read_text("utf-8") != header():
            sys.exit(f"{file} is out of date: run {pathlib.Path(__file__).name}")
    else:
        file.write_text(header(), "utf-8")
