#!/usr/bin/env python3
"""Writes Docs/Games.md and its pictures, from each pack's line on how to play and the portraits that ./test leaves in
build/played/. Needs ImageMagick. With names, only those games' pictures are made anew."""

import subprocess
import sys

from Making import ROOT

PICTURES = ROOT / "Docs/Pictures/Games"
COLUMNS = 4
FAMILIES = {
    "Runners that transform and steer": """Quarnovex VovoridIvador DezezoViri ZeveZuv DizozivirazUru DizoriRuz ZizivozoVid
        DirezodUre VoredoDov VidodivarAve RizoraVodav DivodOziroz""",
    "Runners that collect and grow": """ZovodOda RudaRizo DadazUredideDeda VevoRoz RiruDuzuRozu RuvarEvuva DoduridEdu
        RuzovuruVazozir RarazIre VezuvEvedEra VavaReriv Rizora""",
    "Runners of rhythm, pose, rail and vehicle": """RiradaDov RededaruVaridiz VuvaVadored RudezEve RozoVaduZove ZoroDido
        RorudOvuz DirareVove VoduzaRadu DovAreRiroz RizedaVira""",
    "Creatures, brawlers and arenas": """Doradiro ZovidorIvired VevaVevUdove VuvavodOro ZivivevIdad Vivo9000 DodazuVA
        DozeVodeve""",
    "Ragdolls, traps and launchers": """Rezararuza RuzirOvadavi ViravidEridudur VavododOzuvuz VazarovedUdavuv
        RurazErevoZade VidovevevAveriru ZoraVidUvi Duvevuveza DavezedovUzude""",
    "Shooting, breaking and vehicle missions": "DiDur Dezavez Zovoroz ZaduzOdeRevav VovedOzad ZazizEveva VerovIvavu",
    "Puzzles and crafts": """ZudozaRudedeveva Zizuz ZaziZediv VovareRezize DezarAred3E Viduvedoz Zuruviz VudeZurezi
        VodoruDadev Rur3E RirIrov""",
    "Simulation and management": """VavoZaruz Roduzo RudezeVozuzud DodeZozozaRaved RurirUziz Simulation ZoziduriDive
        RozizeVivuvedez RozadOdodovu RozUzura""",
}


def how_to_play(game):
    pack = ROOT / "Content" / game
    for words in [*pack.glob("**/Words.txt"), *pack.glob("**/English/*.txt")]:
        for line in words.read_text().splitlines():
            if line.startswith("HowToPlay"):
                return line.split(";;")[1].strip().replace("_newline_", " ")
    sys.exit(f"{game} has no HowToPlay among its words")


def convert(*arguments):
    subprocess.run([*map(str, arguments)], check=True)


def main():
    families = {name: [game for game in games.split() if (ROOT / "Content" / game).is_dir()]
                for name, games in FAMILIES.items()}
    games = [game for family in families.values() for game in family]
    PICTURES.mkdir(parents=True, exist_ok=True)
    for game in sys.argv[1:] or games:
        convert("convert", ROOT / "build/played" / game / "portrait.png", "-resize", "216x384", "-quality", 85,
                PICTURES / f"{game}.jpg")
    convert("montage", *(PICTURES / f"{game}.jpg" for game in games), "-tile", "27x", "-geometry", "72x128+1+1",
            "-quality", 85, PICTURES.with_suffix(".jpg"))

    lines = ["# The games", "", "`./play NAME` starts each of them."]
    for name, family in families.items():
        lines += ["", f"## {name}", "", "|" + " |" * COLUMNS, "|" + "---|" * COLUMNS]
        for first in range(0, len(family), COLUMNS):
            row = family[first:first + COLUMNS]
            lines.append("| " + " | ".join(f"![](Pictures/Games/{game}.jpg)" for game in row) + " |")
            lines.append("| " + " | ".join(f"**{game}**<br>{how_to_play(game)}" for game in row) + " |")
    (ROOT / "Docs/Games.md").write_text("\n".join(lines) + "\n")


if __name__ == "__main__":
    main()
