import type { RouteNode } from '@core/router/tree/route-node';
import { PAST_YEAR } from '@ui/reports/periods';

/** The period of a customer's page. Its days have other names in the address than those of a branch's page. */
export const CUSTOMERS_PAST_YEAR = { ...PAST_YEAR, as: ['start-on', 'end-on'] } as const;

export const isOfCustomer = ({ paramNames }: RouteNode): boolean => paramNames.includes('customer_id');
