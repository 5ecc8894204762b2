"""Computes one salary: makes a firm in a temporary folder, hires Anna Nowak there and pays her for October 2025.

Needs an installed library: libDADEve10.so.10 where the loader finds it, and dadeve-setup on the PATH.
"""

import ctypes
import os
import secrets
import subprocess
import tempfile

library = ctypes.CDLL("libDADEve10.so.10")
library.GetPozList.restype = ctypes.c_double  # all others that are called here give whole numbers or nothing


def utf16(text):
    return (text + "\0").encode("utf-16-le")  # c_wchar_p has four bytes a character on Linux


def text_of(function, *arguments):
    buffer = ctypes.create_string_buffer(8192)
    function(*arguments, buffer)
    return buffer.raw.decode("utf-16-le").split("\0")[0]


def must(answer):
    if not answer:
        raise RuntimeError(text_of(library.GetLastError))
    return answer


def open_table(name):
    return must(library.OpenTable(utf16(name), 0))


def store(table, **fields):
    """Fills the new row that is begun, or begins one, and posts it. Gives its number."""
    must(library.TableInsert(table))
    try:
        for name, value in fields.items():
            if isinstance(value, int):
                must(library.SetTableFieldAsInteger(table, utf16(name), value))
            else:
                must(library.SetTableFieldAsString(table, utf16(name), utf16(value)))
        must(library.TablePost(table))
    except RuntimeError:
        library.TableCancel(table)  # the next move would store what was set before
        raise
    return library.GetTableFieldAsInteger(table, utf16("X_I"))


def set_up(folder, password):
    place = ["--server", folder, "--database", "Kadry"]
    environment = {**os.environ, "DADEVE_ADMIN_PASSWORD": password}
    for command in ["create"], ["company", "--name", "Stolarnia"]:
        subprocess.run(["dadeve-setup", *command, *place], env=environment, check=True, capture_output=True)


def pay_anna():
    basic_pay, from_contract, new_contract = 1, 1, 0
    pay = store(open_table("SKŁADNIKI"), Kod_RSK=basic_pay, Kod_POB=from_contract, Nazwa="Płaca zasadnicza")
    store(open_table("PRACOWNICY"), Nazwisko="Nowak", Imie="Anna")
    contracts = open_table("UMOWY O PRACĘ")
    must(library.UmPracaBeforeInsert(new_contract))
    store(contracts, Data_zawarcia_umowy="01-01-2020", X_01Zadany="5000")

    # System fields: gross pay, contributions, costs, relief, tax, deductions, net pay.
    fields = [68, 70, 32, 33, 71, 72, 73, 74, 75, 76, 77, 79, 80, 81, 83, 84, 91, 92]
    columns = {f"X_ISys{slot:03}": field for slot, field in enumerate(fields, 1)}
    store(open_table("DEFINICJE LIST PŁAC"), Nazwa="Wynagrodzenia", X_ISkl01=pay, **columns)
    store(open_table("REJESTRY LIST PŁAC"), Nazwa="Płace")
    store(open_table("LISTY PŁAC"), Data_wyplaty="31-10-2025")

    positions = open_table("POZYCJE LISTY")
    pay_list, everybody = 1, 3
    library.InsertNewZatr(pay_list, everybody, 0)
    library.PrzeliczPozListy(library.GetTableFieldAsInteger(positions, utf16("X_I")))
    reason = text_of(library.GetLastError)  # the only sign that it failed
    if reason.endswith("(Ostrzeżenie)"):
        print(reason)  # it is computed all the same
    elif reason:
        raise RuntimeError(reason)


def print_position():
    count, name, computed = 0, 102, 107
    library.PreparePozList(0)
    for column in range(1, int(library.GetPozList(count, 0, None)) + 1):
        amount = library.GetPozList(computed, column, None)
        print(f"{text_of(library.GetPozList, name, column):24}{amount:10.2f}")


with tempfile.TemporaryDirectory() as folder:
    password = "Ab1" + secrets.token_hex(6)
    set_up(folder, password)
    must(library.ConnectBin(utf16(folder)))
    must(library.LoginUser(utf16("ADMIN"), utf16(password)))
    must(library.ConnectDaneX(1))
    pay_anna()
    print_position()
    library.ApiFinalize()
