/** Inks for what is printed on the light paper. */
export const papel = {
  tinta: '#0B1410',
  suave: '#4D5C54',
  tenue: '#6B7A72',
  raya: 'rgba(11,20,16,0.12)',
  rayaFuerte: 'rgba(11,20,16,0.25)',
  fondoSuave: 'rgba(11,20,16,0.05)',
  verde: '#16A34A',
} as const;
