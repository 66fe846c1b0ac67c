import type { COST_CODES } from '../cost-codes/cost-codes.seed';

/** A thing that the county pays for by the ton, with its price and costs for each ton. */
export interface PayItem {
  name: string;
  number: string;
  phase: string;
  /** A part of the name of the material that it hauls. */
  material: string;
  costCode: keyof typeof COST_CODES;
  tons: number;
  price: number;
  costs: Partial<Record<Resource, number>>;
}

export const RESOURCES = ['Material', 'Trucking', 'Labor'] as const;
export type Resource = (typeof RESOURCES)[number];

// oxfmt-ignore
export const PAY_ITEMS: readonly PayItem[] = [
  { name: 'Pavement Milling', number: '4401', phase: 'Removal', material: 'Millings', costCode: '210', tons: 2900, price: 24, costs: { Trucking: 8.5, Labor: 10.5 } },
  { name: 'Aggregate Base Course', number: '3510', phase: 'Base', material: 'CA-6', costCode: '310', tons: 3600, price: 41, costs: { Material: 14, Trucking: 9, Labor: 12 } },
  { name: 'Asphalt Binder Course', number: '4060', phase: 'Paving', material: 'Binder', costCode: '410', tons: 3200, price: 92, costs: { Material: 61, Trucking: 8, Labor: 9 } },
  { name: 'Asphalt Surface Course', number: '4070', phase: 'Paving', material: 'Surface', costCode: '420', tons: 4400, price: 104, costs: { Material: 70, Trucking: 8, Labor: 9.5 } },
];
