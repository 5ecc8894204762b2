"""What the pages for authors of hosts say, for topics that do as they say.

    for row in rows("pay_components.md", "SKŁADNIKI"): ...   # of its tables "What you pay", each {heading: cell}
    values("`Kod_RSK` 11, `Kod_WPC` 9")                      # {column: value}
    settings(row["Besides"], first, last)                    # [(table, {column: value})], once and each month
    components, fields = guides_firm()                       # what the guide enters, to begin with
    guides_lists()["ofMandates"]                             # the fields of another of its lists"""
import re
from host import CHECKOUT


def _read(page):
    with open(f"{CHECKOUT}/docs/{page}", encoding="utf-8") as file:
        return file.read()


def _cells(line):
    return [cell.strip() for cell in line.split("|")[1:-1]]


def rows(page, register):
    """Of the tables that name the register in which the pay is set, with the number of their table."""
    found = re.findall(rf'^(\| What you pay \| "{register}" .*)\n\|[-|]+\n((?:\|.*\n)+)', _read(page), re.M)
    return [
        dict(zip(_cells(headings), _cells(line)), table=n)
        for n, (headings, lines) in enumerate(found)
        for line in lines.splitlines()
    ]


def numbers(text):
    return [int(n) for n in re.findall(r"\d+", text)]


def values(text, words={}):
    """Of '`A_COLUMN` 1, `ANOTHER` "text", `Definicja` `a formula`, `A_THIRD` one of the words'."""
    return {
        column: quoted or (words[word] if word in words else int(word))
        for column, quoted, word in re.findall(r'`(\w+)` (?:["`]([^"`]*)["`]|(\w+(?: \w+)*))', text)
    }


def settings(text, first, last, n=0):
    """Of '"A TABLE": `A_COLUMN` 1; "ANOTHER": `DATA` first day, `KOD` n'. From such a day on it is for each month, and
    so is the work card."""
    parts = re.split(r'"([A-ZĄĆĘŁŃÓŚŹŻ ()]+)"', text)
    once, monthly = [], []
    for table, columns in zip(parts[1::2], parts[2::2]):
        is_monthly = monthly or table == "KARTA PRACY" or re.search("(first|last) day", columns)
        (monthly if is_monthly else once).append(
            (table, values(columns, {"first day": first, "last day": last, "n": n}))
        )
    return once, monthly


def guides_firm():
    """The values of its components, and the fields of its list."""
    program = _read("hosts.md")
    codes = {name: int(n) for name, n in re.findall(r"(\w+) = (\d+)", program)}
    components = [
        dict(Kod_RSK=codes[kind], Kod_POB=codes[source], Nazwa=name, Definicja=formula)
        for kind, source, name, formula in re.findall(r'^    \{(\w+), (\w+), u"(.*?)", u"(.*?)"\},$', program, re.M)
    ]
    return components, guides_lists()["ofEmployees"]


def guides_lists():
    """The fields of each of its definitions, by the name of their array."""
    found = re.findall(r"static const int (\w+)\[\] = \{(.*?)\};", _read("hosts.md"), re.S)
    return {name: numbers(re.sub(r"/\*.*?\*/", "", fields)) for name, fields in found}
