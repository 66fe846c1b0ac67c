import { joinPresent } from '@lib/text/join';
import type { PlanRevenueItem } from './plan-financials-state';

export function revenueItemName({ projectPhaseRevenueItem: item }: PlanRevenueItem): string {
  return joinPresent([item?.projectPhase?.name, item?.projectRevenueItem?.name], ' · ');
}
