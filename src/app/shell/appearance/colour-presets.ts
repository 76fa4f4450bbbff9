/** Colours to choose with one click; any other comes from the colour picker. */
export const PRIMARY_COLOUR_PRESETS: readonly string[] = [
  '#667eea',
  '#2563eb',
  '#0f766e',
  '#b91c1c',
  '#7c3aed',
  '#0891b2',
];

export const ACCENT_COLOUR_PRESETS: readonly string[] = [
  '#764ba2',
  '#475569',
  '#15803d',
  '#d97706',
  '#be185d',
  '#1e293b',
];
