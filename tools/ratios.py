"""ratios.py ROUNDS FILTER PROGRAM...: runs benchmarks and prints a line for each.

A round is one run of a program, in which ".../ours" and ".../plain" follow each other. Their ratio is taken within the
round, so whatever else the machine does at the time weighs on both. benchmarks/limits.h tells how limits are stated.
"""
import json
import re
import subprocess
import sys
from statistics import median

FRAME = 1000 / 30
MILLISECONDS = {"ns": 1e-6, "us": 1e-3, "ms": 1, "s": 1e3}


def one_round(program, pattern):
    """The results by name, each with its time under "ms"."""
    done = subprocess.run([program, f"--benchmark_filter={pattern}", "--benchmark_format=json",
                           "--benchmark_min_time=0.3"], capture_output=True, text=True)
    if done.returncode != 0:
        sys.exit(f"{done.stderr[-2000:]}{program} has failed.")
    if "{" not in done.stdout:
        sys.exit(f'No benchmark of {program} has "{pattern}" in its name.')
    results = {}
    for run in json.JSONDecoder().raw_decode(done.stdout, done.stdout.index("{"))[0]["benchmarks"]:
        if run.get("error_occurred"):
            sys.exit(f"{run['name']}: {run['error_message']}")
        # What waits, or works elsewhere, is measured by the clock.
        clock = "real_time" if run["name"].endswith("_time") else "cpu_time"
        name = re.sub(r"/iterations:\d+|/(real|manual)_time$", "", run["name"])
        results[name] = run | {"ms": run[clock] * MILLISECONDS[run["time_unit"]]}
    return results


def line(name, rounds):
    """Of one benchmark: its times, then the figure that its limit is about."""
    first, base = rounds[0][name], name.removesuffix("/ours")
    ours = [results[name]["ms"] for results in rounds]
    plain = [results[base + "/plain"]["ms"] for results in rounds if base + "/plain" in results]
    if plain:
        figures, unit, limit = [a / b for a, b in zip(ours, plain)], "times", first.get("limit_times")
    elif "limit_frames" in first:
        figures, unit, limit = [time / FRAME for time in ours], "frames", first["limit_frames"]
    else:
        figures, unit, limit = ours, "ms", first.get("limit_ms")

    text = f"{base:52}{median(ours):9.3f} ms" + (f"{median(plain):9.3f} ms" if plain else " " * 12)
    digits = 2 if median(figures) >= 0.1 else 3
    text += f"{median(figures):9.{digits}f} {unit:7}" + f"{min(figures):.{digits}f} to {max(figures):.{digits}f}".ljust(19)
    if limit is not None:
        text += f"{limit:<6g}" + ("OVER" if median(figures) > limit else "some rounds over" if max(figures) > limit else "")
    return text.rstrip()


count, pattern, programs = int(sys.argv[1]), sys.argv[2], sys.argv[3:]
print(f"{f'rounds: {count}':52}{'ours':>12}{'plain':>12}{'median':>9}{'':8}{'range':19}limit", flush=True)
for program in programs:
    rounds = [one_round(program, pattern) for _ in range(count)]
    for name in rounds[0]:
        if not name.endswith("/plain"):
            print(line(name, rounds), flush=True)
