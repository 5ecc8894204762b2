"""Runs the example host. It must pay everybody what was worked out by hand, and print what the README shows."""

import re
import subprocess
import sys

program, readme = sys.argv[1:]

# For October 2025: gross pay, less insurance (13.71 %), health insurance (9 % of the rest) and tax (12 % of the
# gross pay less insurance and 250.00 of costs, in whole złoty, less 300.00).
nets = {
    "Anna Nowak": 6000 - 822.60 - 465.97 - 291,
    "Piotr Lis": 5000 - 685.50 - 388.31 - 0 - 100,  # no tax under 26; 2 % go to the capital plan
    # 5 days of 4 hours at 1,300.00 for 260 hours; the tax of 239.28 is below the relief
    "Ewa Wilk": 2500 + 20 * 5 - 356.46 - 201.92 - 0,
    # 22/30 of 6,600.00; 8 days of 80 % of 5,695.14/30, which bear no insurance but that of health
    "Maria Wójcik": 4840 + 8 * 151.87 - 663.56 - 485.23 - 317,
    # the bailiff leaves the net minimum wage, of which the loan takes an instalment of 300.00
    "Tomasz Zając": 3510.92 - 300,
    # without sickness insurance (2.45 %); 20 % of costs, and no relief
    "Jan Kot": 3000 - 337.80 - 239.60 - 256,
}

run = subprocess.run([program], stdout=subprocess.PIPE, text=True, check=True)
for name, net in nets.items():
    row = re.search(rf"^ *{name} +(\d.*)$", run.stdout, re.MULTILINE)
    if not row or row[1].split()[5] != f"{net:,.2f}":
        sys.exit(f"{run.stdout}\n{name} should get {net:,.2f}")

shown = re.search(r"^```\n(Six people.*?)^```", open(readme).read(), re.DOTALL | re.MULTILINE)[1]
if shown not in run.stdout:
    sys.exit(f"{run.stdout}\nThe README shows something else:\n{shown}")
