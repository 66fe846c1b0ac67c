/** In the order that gives each category its colour in charts. */
export const MATERIAL_TYPE_CATEGORIES: readonly string[] = [
  'Asphalt Mixture',
  'Aggregate',
  'Millings',
  'Concrete',
  'Asphalt Cement',
  'Cementitious',
  'Soil',
  'Other',
];
