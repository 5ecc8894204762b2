"""Follows the pages for authors of hosts to the letter, with nothing but the installed library, and compares what
their programs print. The people of taking_over.md must get what a firm would pay that has had them since January."""

import pathlib
import re
import subprocess
import sys
import tempfile

pages = pathlib.Path(sys.argv[1])
memory = pathlib.Path("/dev/shm")  # ten times as quick
since_january = pathlib.Path(__file__).with_name("since_january.c").read_text()


def blocks(page, language):
    return re.findall(rf"^```{language}\n(.*?)^```", (pages / page).read_text(), re.DOTALL | re.MULTILINE)


def functions_and_steps(page):
    functions, steps = [], []
    for block in blocks(page, "c"):
        (functions if re.search(r"^static .*\) {", block, re.MULTILINE) else steps).append(block)
    return functions, steps


def run(functions, steps, commands, expected=None):
    """Builds and runs these blocks as one program by the commands of the guide. Gives the lines that it prints."""
    program = "\n".join([*functions, "int main(void) {", *steps, "}\n"])
    pathlib.Path(folder, "pay.c").write_text(program)
    done = subprocess.run(["bash", "-c", "set -e\n" + commands], cwd=folder, stdout=subprocess.PIPE, text=True)
    printed = done.stdout.splitlines()
    expected = expected or re.findall(r"\bprints: (.*?)(?: \*/)?$", commands + program, re.MULTILINE)
    if done.returncode or printed != expected:
        sys.exit(f"It ended with {done.returncode} and printed:\n{done.stdout}\nExpected:\n" + "\n".join(expected))
    return printed


commands = "".join(blocks("hosts.md", "sh"))
build_and_run = commands[commands.index("cc ") :]
with tempfile.TemporaryDirectory(dir=memory if memory.is_dir() else None) as folder:
    functions, steps = functions_and_steps("hosts.md")
    run(functions, steps, commands)
    hours_functions, hours = functions_and_steps("hours.md")
    run(functions + hours_functions, hours, build_and_run)
    further_functions, steps = functions_and_steps("taking_over.md")
    functions += further_functions
    pay = run(functions, steps, build_and_run)[1:]  # after the leave that is left
    run(functions, [steps[0], since_january], build_and_run, expected=pay)
