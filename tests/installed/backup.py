"""Backs up an installation by the README's own lines while a program saves in it. Each copy must open at a new place,
with the people who were hired by then, and one that can't be made must be told."""

import multiprocessing
import os
import re
import shutil
import subprocess
import sys
import tempfile
import time

from host import F, Library, setup
from people import EMPLOYEES, each, new_employee

with open(sys.argv[1], encoding="utf-8") as readme:
    script = re.search(r"^```\n(#!/bin/sh.*?)^```", readme.read(), re.DOTALL | re.MULTILINE)[1]


def connect(folder, firm):
    lib = Library()
    if not (lib.connect(folder) and lib.login() == 1 and lib.call("ConnectDaneX", "I", firm, result=F)):
        sys.exit(f"{folder}: {lib.error()}")
    return lib


def keep_hiring(folder, firm, hired):
    lib = connect(folder, firm)
    while True:
        new_employee(lib, "Lis", "Anna")
        hired.value += 1
        time.sleep(0.05)  # busier than any clerk


def back_up(folder, copy):
    path = os.path.join(folder, "backup.sh")
    with open(path, "w") as file:
        file.write(script.replace("/srv/kadry", folder).replace("/backup", copy))
    return subprocess.run(["sh", "-c", f"chmod +x {path} && {path}"]).returncode


def count_employees(copy, firm, found):
    """Where the copy is to be used, its settings name that place."""
    settings = os.path.join(copy, "Dididiz.ini")
    with open(settings, "rb") as file:
        text = re.sub(rb"(?m)^Serwer=.*$", b"Serwer=" + os.fsencode(copy), file.read())
    with open(settings, "wb") as file:
        file.write(text)
    lib = connect(copy, firm)
    found.value = sum(lib.get(row, "Nazwisko") == "Lis" for row in each(lib, EMPLOYEES))


def in_own_process(work, *values):
    """A process holds one session."""
    result = multiprocessing.Value("i")
    process = multiprocessing.Process(target=work, args=(*values, result), daemon=True)
    process.start()
    return process, result


folder, firm = setup()
copies = tempfile.mkdtemp()
try:
    clerk, hired = in_own_process(keep_hiring, folder, firm)
    while not hired.value:
        if not clerk.is_alive():
            sys.exit("Nobody could be hired")
    for number in range(2):
        copy = os.path.join(copies, str(number))
        os.mkdir(copy)
        before = hired.value
        if back_up(folder, copy):
            sys.exit("A copy was refused while somebody saved")
        after = hired.value + 1  # the last one may not be counted yet
        process, found = in_own_process(count_employees, copy, firm)
        process.join()
        if process.exitcode or not before <= found.value <= after:
            sys.exit(f"A copy holds {found.value} people, of {before} to {after}")
    if not back_up(folder, os.path.join(copies, "missing")):
        sys.exit("A backup without a copy ended as if all were well")
    clerk.kill()
finally:
    shutil.rmtree(copies)
    shutil.rmtree(folder, ignore_errors=True)
