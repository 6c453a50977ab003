"""Reads benchmark results and prints a line for each pair named ".../ours" and ".../plain"."""
import json
import re
import sys

times = {}
decoder = json.JSONDecoder()
text = sys.stdin.read()
at = 0
while (at := text.find("{", at)) >= 0:
    result, at = decoder.raw_decode(text, at)
    for run in result["benchmarks"]:
        # What waits, or works elsewhere, is measured by the clock.
        name, clock = re.sub("(/iterations:.*)?/(real|manual)_time$", "", run["name"]), "real_time"
        if name == run["name"]:
            clock = "cpu_time"
        times[name] = run[clock] * {"ns": 1e-6, "us": 1e-3, "ms": 1, "s": 1e3}[run["time_unit"]]

print(f"{'':44}{'ours':>12}{'plain':>12}{'ratio':>8}")
for name, ours in times.items():
    if name.endswith("/plain"):
        continue
    base = name.removesuffix("/ours")
    plain = times.get(base + "/plain")
    print(f"{base:44}{ours:9.3f} ms", f"{plain:9.3f} ms{ours / plain:8.2f}" if plain else "")
