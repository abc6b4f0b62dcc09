/** The app's faces by role. A text names its face and never sets a weight or a slant beside it. */
export const FAMILIA = {
  sans: 'Geist_400Regular',
  sansMedia: 'Geist_500Medium',
  sansFuerte: 'Geist_600SemiBold',
  serif: 'InstrumentSerif_400Regular',
  serifItalica: 'InstrumentSerif_400Regular_Italic',
} as const;
