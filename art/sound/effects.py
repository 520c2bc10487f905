"""The effects: `python3 sound/effects.py [NAME ...]`, all of them without a name.

A function per family of sounds, and at the end the list of files with the loudness of each: played at full volume they
already stand in the right order, a shot far above a step.
"""
import os
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import synth
from synth import (RATE, YARD, band, blast, burst, clank, drive, fade, finish, grains, mix, noise, room, scrape, seed, times, tone,
                   write)


# --- weapons --------------------------------------------------------------------------------------------------------------
def rifle_shot():
    """A blast, the gas that burns behind it, the yard's answer, and the bolt."""
    crack = mix((0, 1.6, blast(0.0005)), (0, 1.5, burst({2500: (0.9, 0.005), 5000: (1.1, 0.004), 11000: (0.8, 0.003)})))
    gas = burst({80: (0.5, 0.050), 160: (0.9, 0.046), 320: (1.1, 0.036), 640: (1.15, 0.028), 1280: (1.1, 0.020),
                 2560: (0.9, 0.014), 5120: (0.6, 0.010), 10000: (0.4, 0.007)})
    thump = fade(tone(220, 85, 0.25, 0.014), 0.030)
    dry = drive(mix((0, 1, crack), (0.0003, 1, gas), (0.001, 0.5, thump)), 1.9)
    bolt = clank(1900, 8000, 0.010)
    return mix((0, 1, dry), (0, 1, room(dry, 0.7, 5500, 900, YARD, 0.36)), (0.042, 0.10, bolt), (0.071, 0.07, bolt))


def rifle_far():
    """An enemy's, from across the yard: the air has taken the crack, and the walls answer louder."""
    gas = burst({125: (0.5, 0.040), 250: (0.9, 0.036), 500: (1.4, 0.030), 1000: (1.3, 0.022), 2000: (0.7, 0.013), 4000: (0.2, 0.008)})
    dry = band(drive(mix((0, 1.2, blast(0.0009)), (0.0003, 1, gas)), 2.4), 110, 3600)
    return mix((0, 1, dry), (0, 1, room(dry, 0.8, 2800, 700, (*YARD, (0.14, 0.2), (0.23, 0.12)), 0.6)))


def pistol_shot():
    """Drier and higher than the rifle."""
    crack = mix((0, 1.8, blast(0.00035)), (0, 1, burst({4000: (0.9, 0.003), 9000: (0.8, 0.002)})))
    gas = burst({125: (0.45, 0.035), 250: (0.9, 0.035), 500: (1.2, 0.030), 1000: (1.2, 0.022), 2000: (1.0, 0.015),
                 4000: (0.7, 0.010), 8000: (0.4, 0.006)})
    dry = mix((0, 1, crack), (0.0003, 1, gas), (0.001, 0.35, fade(tone(260, 110, 0.15, 0.012), 0.025)))
    dry = drive(dry, 1.7)
    return mix((0, 1, dry), (0, 1, room(dry, 0.5, 6500, 1100, YARD, 0.32)), (0.033, 0.09, clank(2600, 9000, 0.010)))


def shotgun_shot():
    """Less crack than the rifle and more gas: a broad, low bark that the yard holds longer."""
    crack = mix((0, 1.7, blast(0.0009)), (0, 1, burst({2200: (0.9, 0.007), 4500: (0.8, 0.005), 9000: (0.5, 0.003)})))
    gas = burst({70: (0.6, 0.085), 140: (1.0, 0.080), 280: (1.3, 0.066), 560: (1.3, 0.052), 1120: (1.1, 0.036),
                 2240: (0.8, 0.024), 4500: (0.45, 0.015), 9000: (0.25, 0.009)})
    dry = drive(mix((0, 1, crack), (0.0004, 1, gas), (0.001, 0.7, fade(tone(170, 58, 0.35, 0.022), 0.055))), 2.2)
    return mix((0, 1, dry), (0, 1, room(dry, 1.0, 4200, 750, (*YARD, (0.15, 0.10)), 0.40)))


def shotgun_pump():
    """Back, and home again."""
    back = mix((0, 1, clank(520, 5200, 0.014, 22, 0.3, 0.0002)), (0, 0.5, burst({220: (1, 0.014)})))
    home = mix((0, 1, clank(760, 7000, 0.016, 24, 0.25, 0.0002)), (0, 0.6, burst({170: (1, 0.018), 340: (0.8, 0.012)})))
    return mix((0, 0.3, scrape(0.08, 900, 4200)), (0.075, 0.8, back), (0.14, 0.25, scrape(0.07, 1100, 4800)), (0.21, 1, home))


def reload_out():
    """The catch, the magazine that slides out, the hand that takes it."""
    return mix((0, 0.5, clank(1800, 8000, 0.009, dull=0.15)), (0.012, 0.35, clank(900, 5400, 0.010, dull=0.2)),
               (0.04, 0.25, scrape(0.13, 1400, 5200)),
               (0.17, 0.8, clank(620, 7500, 0.012, 20, 0.15, 0.0002)), (0.175, 0.1, grains(0.08, 12, 1500, 4000)))


def reload_in():
    """The magazine finds its well, slides up, and locks with a blow of the palm."""
    lock = mix((0, 1, clank(500, 6500, 0.014, 22, 0.25, 0.0002)), (0, 0.8, clank(1900, 9000, 0.010, 18, 0.1, 0.0001)),
               (0, 0.5, burst({140: (1, 0.016), 280: (0.7, 0.012)})))
    return mix((0, 0.30, clank(900, 6000, 0.009, dull=0.15)), (0.02, 0.25, scrape(0.09, 1600, 5600)), (0.115, 1, lock))


def reload_bolt():
    """Pulled back against its spring, and let go."""
    spring = scrape(0.10, 2200, 6500)
    back = mix((0, 1, clank(900, 8000, 0.012, 22, 0.2, 0.0002)), (0, 0.3, burst({200: (1, 0.012)})))
    home = mix((0, 1, clank(650, 7500, 0.018, 26, 0.25, 0.0002)), (0, 0.9, clank(2100, 10000, 0.015, 18, 0.1, 0.0001)),
               (0, 0.55, burst({160: (1, 0.018), 320: (0.8, 0.012)})))
    return mix((0, 0.3, spring), (0.09, 0.6, back), (0.19, 0.2, scrape(0.04, 2000, 6000)), (0.225, 1, home))


def case():
    """An empty brass case that hops on hard ground."""
    hops, start, gap, loud = [], 0.0, synth.chance.uniform(0.12, 0.16), 1.0
    while gap > 0.012:
        hops.append((start, loud * synth.chance.uniform(0.7, 1),
                     clank(3300, 12500, 0.035 * loud ** 0.3 + 0.006, 9, 0.25, 0.0001)))
        start, gap, loud = start + gap, gap * synth.chance.uniform(0.52, 0.68), loud * 0.6
    return mix(*hops, (0, 0.08, grains(0.1, 10, 2500, 7000)))


def explosion():
    """A grenade: the blast, the ball of fire, earth that comes down, and the hills."""
    ball = burst({45: (0.5, 0.24), 90: (0.8, 0.20), 180: (1.1, 0.16), 360: (1.4, 0.14), 720: (1.4, 0.12), 1440: (1.1, 0.085),
                  2880: (0.8, 0.035), 6000: (0.7, 0.018)})
    dry = mix((0, 3, blast(0.0014)), (0.001, 1, ball), (0.002, 0.6, fade(tone(130, 45, 0.9, 0.05), 0.16)))
    hills = (*YARD, (0.16, 0.12), (0.29, 0.12), (0.46, 0.08), (0.78, 0.05))
    dry = drive(dry, 2.4)
    return mix((0, 1, dry), (0, 1, room(dry, 2.4, 3400, 750, hills, 0.40)), (0.22, 0.30, grains(1.6, 420, 700, 5000, 0.35)))


def fuel_explosion():
    """A drum of fuel: the steel tears, the fire takes a deep breath, and scrap comes down."""
    ball = burst({45: (0.5, 0.32), 90: (0.9, 0.28), 180: (1.1, 0.24), 360: (1.4, 0.23), 720: (1.4, 0.20), 1440: (1.0, 0.16),
                  2880: (0.5, 0.11)}, 0.025)
    tear = mix((0, 1, burst({900: (1, 0.03), 2200: (1, 0.022), 5000: (0.7, 0.014)})), (0, 0.5, clank(170, 3200, 0.12, 22)))
    dry = drive(mix((0, 2.5, blast(0.002)), (0, 1, tear), (0.004, 1, ball), (0.002, 0.6, fade(tone(110, 36, 1.4, 0.07), 0.26))), 2.2)
    hills = (*YARD, (0.19, 0.12), (0.33, 0.10), (0.61, 0.07))
    return mix((0, 1, dry), (0, 1, room(dry, 2.6, 3000, 800, hills, 0.40)), (0.3, 0.2, grains(1.5, 260, 900, 4500, 0.4)),
               (0.95, 0.05, clank(420, 4200, 0.07)), (1.22, 0.03, clank(600, 5000, 0.05)))


def grenade_pin():
    """The ring is pulled, and the lever springs off."""
    return mix((0, 0.7, clank(2200, 8000, 0.008)), (0.02, 0.4, burst({4000: (1, 0.02)}, 0.02)), (0.09, 1, clank(2900, 9000, 0.05, 5)))


def grenade_throw():
    return burst({400: (0.7, 0.05), 800: (1, 0.045), 1600: (0.6, 0.035)}, 0.09)


def gas_jet():
    return fade(band(noise(2.2), 1500, 7000) + 0.5 * band(noise(2.2), 400, 900), 1.6, 0.02)


def target_down():
    """A steel plate rings, and falls onto its stop."""
    return mix((0, 1, clank(620, 3800, 0.22, 6, 0.8)), (0.3, 0.55, clank(150, 2200, 0.05)), (0.3, 0.5, burst({130: (1, 0.03)})))


def bottle_burst():
    tinkles = [(synth.chance.uniform(0.03, 0.5), synth.chance.uniform(0.08, 0.3), clank(synth.chance.uniform(3000, 6000), 11000, 0.02, 3))
               for _ in range(16)]
    return mix((0, 1, burst({900: (0.6, 0.008), 3000: (1, 0.02), 7000: (1, 0.035)})), (0, 0.7, clank(1900, 9000, 0.04)), *tinkles)


def tinkles(count, start, end):
    """Bits of glass that land."""
    return [(synth.chance.uniform(start, end), synth.chance.uniform(0.06, 0.3), clank(synth.chance.uniform(2200, 5500), 11000, 0.03, 4))
            for _ in range(count)]


def glass_burst():
    """A whole pane goes, and half a second later it reaches the ground."""
    return mix((0, 1, burst({500: (0.7, 0.015), 1500: (0.9, 0.04), 4000: (1, 0.09), 8000: (0.8, 0.12)})), (0, 0.8, clank(900, 9000, 0.09, 28)),
               (0.45, 0.7, grains(0.7, 140, 2500, 9000, 0.3)), *tinkles(14, 0.02, 0.3), *tinkles(26, 0.45, 1.15))


def glass_crack():
    return mix((0, 1, burst({1500: (0.7, 0.008), 4000: (1, 0.02), 8000: (0.8, 0.035)})), (0, 0.6, clank(1500, 9000, 0.05)),
               *tinkles(9, 0.35, 0.8))


def timber_break():
    """The fibres tear, then the board snaps."""
    return mix((0, 0.8, grains(0.22, 60, 700, 4200, 0.3)), (0.02, 1, burst({220: (0.9, 0.03), 600: (1, 0.03), 1800: (0.9, 0.015)})),
               (0.02, 0.5, clank(320, 1900, 0.035)))


def fire():
    """Three seconds that loop: a breath of flame, and crackling."""
    return band(noise(3), 200, 900) * 0.5 + band(noise(3), 900, 4000) * 0.08 + mix(
        (0, 1, np.zeros(3 * RATE)),
        *((synth.chance.uniform(0, 2.9), synth.chance.uniform(0.1, 0.8), fade(band(noise(0.03), 1200, 6000), 0.004) * 3) for _ in range(60)))


def kill_banner():
    """Two short blows, the second a fifth higher."""
    return mix(*((at, 1, fade(tone(pitch * 1.5, pitch, 0.5, 0.004) + 0.4 * tone(pitch * 2, pitch * 2, 0.5), fall, 0.002))
                 for at, pitch, fall in ((0, 587, 0.04), (0.07, 880, 0.09))))


# --- what is hit ------------------------------------------------------------------------------------------------------------
def hit_dirt():
    thud = burst({110: (0.9, 0.022), 220: (1.2, 0.020), 440: (1.0, 0.015), 900: (0.7, 0.010), 2200: (0.45, 0.008)})
    return mix((0, 1, thud), (0.004, 0.5, burst({2500: (0.5, 0.035), 5000: (0.4, 0.025)}, 0.01)),
               (0.012, 1.0, grains(0.30, 90, 1100, 5500, 0.3)))


def hit_metal():
    snap = burst({1500: (0.8, 0.006), 3000: (1, 0.005), 6000: (0.9, 0.004)})
    plate = clank(synth.chance.uniform(330, 480), 6800, 0.10, 22, 0.55, 0.00015)
    return mix((0, 0.9, snap), (0, 0.8, plate), (0, 0.6, burst({180: (1, 0.014)})))


def hit_wood():
    board = clank(synth.chance.uniform(210, 270), 2300, 0.022, 12, 0.7, 0.0005)
    crack = burst({700: (0.8, 0.010), 1500: (1, 0.008), 3200: (0.8, 0.006), 6500: (0.4, 0.004)})
    return mix((0, 0.7, board), (0, 0.9, crack), (0.01, 0.7, grains(0.16, 26, 1000, 4200, 0.3)))


def hit_concrete():
    crack = burst({350: (0.7, 0.012), 800: (0.9, 0.010), 1800: (1.1, 0.009), 3800: (1.1, 0.008), 8000: (0.8, 0.006)})
    return mix((0, 1.2, crack), (0, 0.3, clank(900, 5200, 0.012)), (0.01, 0.5, grains(0.42, 75, 1800, 7500, 0.28)))


def hit_body():
    """Cloth and armour: dull, with a slap."""
    thud = burst({85: (0.6, 0.028), 170: (1.1, 0.026), 340: (1.1, 0.016), 700: (0.7, 0.010)})
    slap = burst({1300: (0.8, 0.007), 2600: (0.5, 0.005)})
    return mix((0, 1, thud), (0, 0.8, slap), (0.006, 0.35, fade(band(noise(0.12), 1200, 4500), 0.025, 0.006)))


def hit_crate():
    """A full wooden box: hollow, and what is in it rattles."""
    box = clank(synth.chance.uniform(135, 180), 1900, 0.045, 16, 0.6, 0.0006)
    return mix((0, 0.8, box), (0, 0.8, burst({400: (0.9, 0.012), 900: (0.9, 0.009), 2000: (0.7, 0.006), 4000: (0.3, 0.004)})),
               (0.035, 0.12, clank(900, 3800, 0.012)), (0.075, 0.07, clank(1100, 4200, 0.012)),
               (0.02, 0.3, grains(0.15, 14, 900, 3000)))


# --- soldiers ---------------------------------------------------------------------------------------------------------------
def step():
    """Heel, then sole, on dry dirt."""
    def press(weight, length):
        thud = burst({75: (0.8, 0.016), 150: (1.0, 0.014), 300: (0.5, 0.010)}, 0.004)
        crunch = fade(band(noise(length), 900, 4200), length / 4, length / 4)
        crunch *= 0.5 + band(np.abs(noise(length)), high=120) * 4
        return mix((0, 1.1 * weight, thud), (0.002, 0.45 * weight, crunch),
                   (0.004, 0.9 * weight, grains(length, 55, 900, 4800, 0.4)))
    return mix((0, 1, press(1, 0.09)), (synth.chance.uniform(0.065, 0.085), 0.75, press(0.7, 0.12)))


def hard_step(ground):
    """Heel, then sole, on something that answers: `ground` makes one blow."""
    heel = mix((0, 1, ground()), (0, 0.5, burst({150: (1.0, 0.014), 300: (0.7, 0.010)}, 0.003)))
    return mix((0, 1, heel), (synth.chance.uniform(0.06, 0.08), 0.55, ground()), (0.01, 0.25, grains(0.1, 20, 1500, 5000, 0.4)))


def step_metal():
    """A steel plate, with a hollow below."""
    return hard_step(lambda: clank(synth.chance.uniform(230, 290), 3200, 0.045, 18, 0.6, 0.0012))


def step_wood():
    return hard_step(lambda: clank(synth.chance.uniform(170, 220), 1500, 0.022, 12, 0.7, 0.0015))


def step_concrete():
    """Dry: the sole's slap, and a little grit."""
    return hard_step(lambda: burst({300: (0.8, 0.010), 700: (1, 0.008), 1600: (0.9, 0.006), 3500: (0.5, 0.004)}, 0.0015))


def slide():
    """A knee and a boot through gravel, and the gear that catches up."""
    scrape = fade(band(noise(0.55), 350, 3400), 0.22, 0.16)
    return mix((0, 0.9, step()), (0.03, 0.8, scrape), (0.03, 1.0, grains(0.45, 160, 700, 4400, 0.4)),
               (0.36, 0.12, clank(900, 5200, 0.016)))


# --- car alarms: played in a loop -------------------------------------------------------------------------------------------
def reed(pitch, harmonics=9):
    """What a horn's membrane gives for a pitch over time: many harmonics."""
    turn = 2 * np.pi * np.cumsum(pitch) / RATE
    return sum(np.sin(k * turn) / k ** 0.8 for k in range(1, harmonics + 1))


def alarm_horn():
    """A honk of two horns, a third apart, and the yard's answer before the next."""
    t = times(0.42)
    honk = (reed(392 + 0 * t) + 0.9 * reed(494 + 0 * t)) * np.minimum(t / 0.012, 1) * np.minimum((0.42 - t) / 0.02, 1)
    honk = band(honk, 280, 4200)
    return mix((0, 1, honk), (0, 0.5, room(honk, 1.0, 4500, 900, YARD)))[:round(0.86 * RATE)]


def alarm_siren():
    """A cheap siren that runs up and down."""
    t = times(0.66)
    wail = band(reed(650 + 900 * np.abs(np.sin(np.pi * t / 0.33)) ** 0.7, 5), 500, 6000)
    return mix((0, 1, wail), (0, 0.35, room(wail, 0.6, 5000, 1200, YARD)))[:len(t)]


# --- interface --------------------------------------------------------------------------------------------------------------
def note(pitch, fall, bright=0.3):
    """A soft, bell-like tone."""
    t = times(fall * 6)
    parts = ((1, 1, 1), (2, bright, 0.7), (3, bright * 0.5, 0.45), (5.4, bright * 0.25, 0.2))
    sound = sum(loud * np.sin(2 * np.pi * pitch * k * t) * np.exp(-t / fall / long) for k, loud, long in parts)
    return sound * np.minimum(t / 0.0015, 1)


def ui_click():
    return mix((0, 0.9, clank(1500, 8000, 0.006, 18, 0.1, 0.0001)), (0, 0.10, note(880, 0.014)))


def ui_tab():
    return mix((0, 0.9, clank(2300, 10000, 0.005, 18, 0.1, 0.0001)), (0, 0.07, note(1175, 0.010)))


def ui_back():
    return mix((0, 0.8, clank(1100, 6500, 0.006, 18, 0.15, 0.0002)), (0, 0.12, note(587, 0.02)),
               (0.055, 0.5, clank(800, 5000, 0.007, 18, 0.15, 0.0002)), (0.055, 0.12, note(440, 0.025)))


def ui_deny():
    buzz = mix((0, 0.8, note(294, 0.035, 0.7)), (0, 0.5, note(311, 0.035, 0.7)), (0, 0.5, clank(500, 2400, 0.008)))
    return mix((0, 1, buzz), (0.11, 1, buzz))


def ui_reward():
    """Rises through D major, the menu's own key come to light."""
    notes = ((0, 587.3, 0.8, 0.13), (0.075, 740.0, 0.8, 0.13), (0.15, 880.0, 0.8, 0.13), (0.24, 1174.7, 1.1, 0.32))
    bells = mix(*((start, loud, note(pitch, fall, 0.4)) for start, pitch, loud, fall in notes))
    return mix((0, 1, bells), (0, 0.30, room(bells, 1.1, 6000, 2500)), (0.24, 0.12, grains(0.5, 60, 5000, 11000, 0.4)))


# --- the place --------------------------------------------------------------------------------------------------------------
def evening(seconds=26):
    """Wind, crickets near and far, a generator beyond the wall. Its end runs into its start."""
    count = seconds * RATE
    pitch = np.fft.rfftfreq(count, 1 / RATE)

    def endless(shape):
        """Noise with a spectrum, which repeats after exactly `seconds`."""
        waves = synth.chance.normal(size=len(pitch)) + 1j * synth.chance.normal(size=len(pitch))
        sound = np.fft.irfft(waves * shape, count)
        return sound / sound.std()

    def slow(low, high, periods):
        """A swell between two values that returns to its start."""
        t = np.arange(count) / count * 2 * np.pi
        swell = sum(np.sin(k * t + synth.chance.uniform(0, 6)) / k ** 0.5 for k in periods)
        return low + (high - low) * (0.5 + 0.5 * swell / np.abs(swell).max())

    hush = endless(np.where(pitch > 110, 1 / np.maximum(pitch, 110) ** 0.9, 0) * np.exp(-pitch / 900))
    whistle = endless(np.exp(-((pitch - 430) / 130) ** 2))
    leaves = endless(np.exp(-((pitch - 3600) / 1900) ** 2))
    gusts = slow(0, 1, (1, 2, 3, 5))
    sound = 1.0 * hush * (0.45 + 0.8 * gusts) + 0.10 * whistle * gusts ** 2 + 0.05 * leaves * gusts ** 1.5
    for _ in range(5):
        voice, loud, pace = synth.chance.uniform(3900, 5100), synth.chance.uniform(0.3, 1.3), synth.chance.uniform(0.55, 0.95)
        calls = round(seconds / pace)
        chirp = np.sin(2 * np.pi * voice * times(0.019)) * np.hanning(len(times(0.019)))
        for call in range(calls):
            if synth.chance.uniform() < 0.12:
                continue
            for beat in range(3):
                at = int((call / calls * seconds + beat * 0.036 + synth.chance.uniform(0, 0.004)) * RATE)
                where = (at + np.arange(len(chirp))) % count
                sound[where] += chirp * loud * synth.chance.uniform(0.8, 1) * (0.75, 0.9, 1)[beat]
    t = np.arange(count) / RATE
    hum = sum(np.sin(2 * np.pi * 50 * k * t + k) * loud for k, loud in ((1, 0.4), (2, 1), (3, 0.5), (4, 0.35), (6, 0.2)))
    return sound + 0.05 * hum * slow(0.6, 1, (1, 3))


def families():
    """key -> (loudness, how it is made)"""
    for count, key, level, make in (
            (3, "rifle/shot", -10, rifle_shot), (3, "rifle/far", -16, rifle_far),
            (2, "shotgun/shot", -9.5, shotgun_shot),
            (2, "pistol/shot", -12, pistol_shot), (2, "shell", -31, case),
            (2, "impact/dirt", -20, hit_dirt), (2, "impact/metal", -19, hit_metal), (2, "impact/wood", -19, hit_wood),
            (2, "impact/concrete", -19, hit_concrete), (2, "impact/body", -18, hit_body), (1, "crate-hit", -18, hit_crate),
            (4, "step/dirt", -28, step), (3, "step/metal", -26, step_metal), (3, "step/wood", -27, step_wood),
            (3, "step/concrete", -28, step_concrete)):
        for i in range(count):
            yield f"{key}-{i + 1}", (level, make)
    yield from {"reload/out": (-23, reload_out), "reload/in": (-21, reload_in),
                "reload/bolt": (-21, reload_bolt), "shotgun/pump": (-22, shotgun_pump),
                "slide": (-22, slide), "explosion": (-7, explosion),
                "explosion-fuel": (-7, fuel_explosion), "grenade/pin": (-23, grenade_pin), "grenade/throw": (-23, grenade_throw),
                "gas-jet": (-19, gas_jet), "target-down": (-16, target_down), "bottle-burst": (-16, bottle_burst),
                "glass/burst": (-14, glass_burst), "glass/crack": (-20, glass_crack), "timber-break": (-17, timber_break),
                "fire": (-24, fire),
                "ui/kill-banner": (-22, kill_banner),
                "alarm/horn": (-19, alarm_horn), "alarm/siren": (-21, alarm_siren),
                "ui/click": (-27, ui_click), "ui/back": (-27, ui_back), "ui/deny": (-24, ui_deny),
                "ui/reward": (-20, ui_reward), "ui/tab": (-30, ui_tab)}.items()


SOUNDS = dict(families())
CEILINGS = {"rifle": 0.66, "pistol": 0.66, "shotgun": 0.66, "impact": 0.45, "explosion": 0.75, "explosion-fuel": 0.75}
for name in sys.argv[1:] or [*SOUNDS, "ambience/evening"]:
    seed(name)
    if name in SOUNDS:
        loudness, make = SOUNDS[name]
        sound = finish(make(), loudness, CEILINGS.get(name.split("/")[0], 1))
        if name.startswith("explosion"):  # heard from ten metres: behind the shot that set it off, not on top of it
            sound = mix((0.03, 1, band(sound, high=9000)))
        write(name, sound)
    else:
        loop = evening()
        write(name, loop / loop.std() * 10 ** (-36 / 20), quality=4)
