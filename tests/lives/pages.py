"""What the pages for authors of hosts say, for topics that do as they say.

    for row in rows("pay_components.md", "SKŁADNIKI"): ...   # of its tables "What you pay", each {heading: cell}
    values("`Kod_RSK` 11, `Kod_WPC` 9")                      # {column: value}
    settings(row["Besides"], first, last)                    # [(table, {column: value})], once and each month
    guides_lists()["ofMandates"]                             # the fields of one of the guide's lists
    program(read("hosts.md", "Begin"))                       # the C blocks below that heading, to run_program()"""
import os, re, subprocess

CHECKOUT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.realpath(__file__))))


def read(page, *headings, folder=f"{CHECKOUT}/docs"):
    """The page, or what it has below these headings."""
    with open(f"{folder}/{page}", encoding="utf-8") as file:
        text = file.read()
    parts = re.split(r"^## (.*)$", text, flags=re.M)
    chosen = [part for heading, part in zip(parts[1::2], parts[2::2]) if heading in headings]
    assert len(chosen) == len(headings), f"{page} has no {headings}"
    return "".join(chosen) or text


def blocks(text, language):
    return re.findall(rf"^```{language}\n(.*?)^```", text, re.DOTALL | re.MULTILINE)


def program(text):
    """Its blocks of C: the functions, and the steps of main."""
    functions, steps = [], []
    for block in blocks(text, "c"):
        (functions if re.search(r"^static .*\) {", block, re.MULTILINE) else steps).append(block)
    return functions, steps


def run_program(folder, functions, steps, commands):
    """Builds and runs it there by the guide's commands. Gives its text, and the ended process."""
    text = "\n".join([*functions, "int main(void) {", *steps, "}\n"])
    with open(f"{folder}/pay.c", "w", encoding="utf-8") as file:
        file.write(text)
    return text, subprocess.run(["bash", "-c", "set -e\n" + commands], cwd=folder, stdout=subprocess.PIPE, text=True)


def _cells(line):
    return [cell.strip() for cell in line.split("|")[1:-1]]


def rows(page, register):
    """Of the tables that name the register in which the pay is set, with the number of their table."""
    found = re.findall(rf'^(\| What you pay \| "{register}" .*)\n\|[-|]+\n((?:\|.*\n)+)', read(page), re.M)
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


def guides_lists():
    """The fields of each of its definitions, by the name of their array."""
    found = re.findall(r"static const int (\w+)\[\] = \{(.*?)\};", read("hosts.md"), re.S)
    return {name: numbers(re.sub(r"/\*.*?\*/", "", fields)) for name, fields in found}


def of_bonuses():
    """The fields of a list that pays only these."""
    fields = guides_lists()["ofEmployees"]
    return fields[fields.index(68) :]
