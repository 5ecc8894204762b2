"""Follows docs/hosts.md to the letter, with nothing but the installed library, and compares what it prints."""

import pathlib
import re
import subprocess
import sys
import tempfile

guide = pathlib.Path(sys.argv[1]).read_text()


def blocks(language):
    return re.findall(rf"^```{language}\n(.*?)^```", guide, re.DOTALL | re.MULTILINE)


functions, steps = [], []
for block in blocks("c"):
    (functions if re.search(r"^static .*\) {$", block, re.MULTILINE) else steps).append(block)
program = "\n".join([*functions, "int main(void) {", *steps, "}\n"])
commands = "set -e\n" + "".join(blocks("sh"))

with tempfile.TemporaryDirectory() as folder:
    pathlib.Path(folder, "pay.c").write_text(program)
    run = subprocess.run(["bash", "-c", commands], cwd=folder, stdout=subprocess.PIPE, text=True)

expected = re.findall(r"\bprints: (.*?)(?: \*/)?$", commands + program, re.MULTILINE)
if run.returncode or run.stdout.splitlines() != expected:
    sys.exit(f"It ended with {run.returncode} and printed:\n{run.stdout}\nThe guide says:\n" + "\n".join(expected))
