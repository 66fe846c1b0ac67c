/** The order decides which colour each category has in charts. */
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
