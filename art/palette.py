"""The colours of the world and of the interface, written once. Every script that paints something imports them.

A surface's colour here is its lightest: worn edges show it pure, flat faces are shaded down by vertex colours to about
four fifths, creases and dirt further.
"""

ACCENT = "#FFB02E"  # warm amber: what the player may press, has earned or must look at

# name: (colour, roughness, metallic). The names are the materials' names in the models.
PAINTS = {
    "plain": ("#FFFFFF", 0.9, 0),  # for models whose colours stand in their vertices
    # the place
    "dirt": ("#C5A076", 1.0, 0),
    "dirt-dark": ("#A28261", 1.0, 0),
    "gravel": ("#BFA783", 1.0, 0),
    "rock": ("#C29270", 1.0, 0),
    "mesa": ("#C08062", 1.0, 0),
    "concrete": ("#CDC0AB", 0.95, 0),
    "sand": ("#E6C898", 1.0, 0),
    "sandstone": ("#E2B884", 1.0, 0),
    "water": ("#4FB8B0", 0.1, 0),
    "grass": ("#C2AC5E", 1.0, 0),
    "leaf": ("#8F9A4A", 1.0, 0),
    "leaf-dark": ("#66783F", 1.0, 0),
    "bark": ("#8E6F55", 1.0, 0),
    # the uplands round the rail depot
    "terrain": ("#FFFFFF", 1.0, 0),  # content/data/materials/terrain.json paints it
    "blade": ("#FFFFFF", 1.0, 0),
    "moss": ("#85935E", 1.0, 0),
    "pine": ("#4C7758", 1.0, 0),
    "pine-bark": ("#8A6650", 1.0, 0),
    "granite": ("#A4ABAE", 1.0, 0),
    "cliff": ("#C4A88A", 1.0, 0),
    "masonry": ("#C4C0B2", 0.95, 0),
    "brick": ("#BC9C78", 0.95, 0),
    "roof-slate": ("#6C7784", 0.8, 0),
    "iron-rust": ("#A87C58", 0.9, 0),
    "iron-green": ("#6A8478", 0.8, 0),
    "cream": ("#E6E0C8", 0.9, 0),
    "timber": ("#A08C74", 0.95, 0),
    "coal": ("#3C3F46", 0.6, 0),
    "puddle": ("#FFFFFF", 0.1, 0),
    # the harbour
    "paving": ("#FFFFFF", 1.0, 0),  # content/data/materials paints this and the next two
    "sea": ("#FFFFFF", 0.1, 0),
    "gull": ("#FFFFFF", 1.0, 0),
    "whitewash": ("#F6F4EC", 0.9, 0),
    "quay-stone": ("#D2CEC2", 0.95, 0),
    "turquoise": ("#35BDB8", 0.8, 0),
    "signal-yellow": ("#FFCB2E", 0.8, 0),
    "sea-blue": ("#3C8CC4", 0.8, 0),
    "navy": ("#28506C", 0.8, 0),
    "weed": ("#4A6A52", 1.0, 0),
    "tile": ("#DDA878", 0.9, 0),
    "maquis": ("#86A454", 1.0, 0),
    "rope": ("#D8C496", 1.0, 0),
    # what people brought
    "wood": ("#C39B69", 0.9, 0),
    "wood-grey": ("#B39D80", 0.95, 0),
    "olive": ("#84854F", 0.85, 0),
    "khaki": ("#C9B583", 0.95, 0),
    "canvas": ("#A79B66", 1.0, 0),
    "teal": ("#5E9C94", 0.75, 0),
    "ochre": ("#F0CC80", 0.95, 0),
    "rust": ("#AA6243", 0.85, 0),
    "red": ("#CF4A30", 0.8, 0),
    "danger": ("#E8321E", 0.6, 0),  # what explodes
    "bottle": ("#3FAE62", 0.2, 0),
    "white": ("#EFE5D0", 0.85, 0),
    "amber": (ACCENT, 0.7, 0),
    "steel": ("#8D9092", 0.5, 0.4),
    "dark-steel": ("#55585B", 0.5, 0.4),
    "rubber": ("#4A4642", 0.95, 0),
    "glass": ("#2F4A52", 0.15, 0),
    # the railway
    "ballast": ("#A19F97", 1.0, 0),
    "sleeper": ("#6F6053", 1.0, 0),
    "rail": ("#C9CDD0", 0.4, 0.5),
    "rail-rust": ("#8A6248", 0.9, 0),
    "frame": ("#4D5257", 0.8, 0),
    "river": ("#9DBCC4", 0.3, 0),
    "wagon-slate": ("#8CA0B0", 0.85, 0),
    "wagon-moss": ("#8FA075", 0.85, 0),
    "wagon-pale": ("#CDD0C6", 0.8, 0),
    # the refinery
    "lamplit": ("#FFFFFF", 0.7, 0),  # as "plain"
    "apron": ("#FFFFFF", 1.0, 0),  # content/data/materials/apron.json paints it
    "tank-white": ("#D8DEE6", 0.7, 0),
    "galvanised": ("#AEB8C6", 0.6, 0),
    "girder": ("#5C6C92", 0.8, 0),
    "indigo": ("#44508A", 0.8, 0),
    "pipe-orange": ("#F49A2C", 0.7, 0),
    "hazard": ("#F4C63C", 0.8, 0),
    "cement": ("#BCBEC2", 0.95, 0),
    "bulb": ("#FFF4E0", 0.5, 0),
    "lit-window": ("#FFF0D0", 0.5, 0),
    # weapons
    "arms": ("#FFFFFF", 0.52, 0.25),  # as "plain"
    "gunmetal": ("#4C4F54", 0.42, 0.5),
    "polymer": ("#3B3D3C", 0.75, 0),
    "furniture": ("#A58D63", 0.8, 0),
    "brass": ("#D9A94A", 0.35, 0.7),
}

# these shine by themselves
LIGHTS = {
    "lamp": "#FFE2B0",
    "reticle": "#FF5A36",
    "lamplight": "#FFFFFF",  # halos, cones and pools: see night.py
}


def linear(colour, alpha=None):
    """'#RRGGBB' as linear red, green, blue from 0 to 1, with alpha if one is given."""
    channels = [int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5)]
    result = tuple(c / 12.92 if c <= 0.04045 else ((c + 0.055) / 1.055) ** 2.4 for c in channels)
    return result if alpha is None else (*result, alpha)
