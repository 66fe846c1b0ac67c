import { splitCommaList } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import type { ViewPlan } from '@records/lineup-view/plan';
import { isCalledOff } from '@records/plans/status/is-called-off';

export const WITH_FOREMEN = 'with-foremen';
export const WITHOUT_FOREMEN = 'without-foremen';

/** The filters hold ids, except for the materials (qualified names) and the search text. An empty filter lets every plan pass. */
export interface PlanFilters {
  selectedTrailerClassification: string;
  selectedAssignedTrailerClassification: string;
  selectedMaterialTypes: readonly string[];
  selectedBusinessUnits: readonly string[];
  filterByPlanner: string;
  filterByJobSite: string;
  filterByForeman: string;
  filterByJob: string;
}

/** Returns the filters that the server knows, so that it sends fewer plans. `matchesFilters` checks all filters. */
export function serverFilterOf(filters: PlanFilters): Record<string, string> {
  const lists = {
    trailer_classification_or_equivalent: [
      filters.selectedAssignedTrailerClassification,
      filters.selectedTrailerClassification,
    ],
    ultimate_material_types: filters.selectedMaterialTypes,
    business_unit: filters.selectedBusinessUnits,
  };

  return Object.fromEntries(
    Object.entries(lists)
      .map(([key, values]) => [key, uniq(values.filter(Boolean)).join(',')] as const)
      .filter(([, value]) => value),
  );
}

export function matchesFilters(plan: ViewPlan, filters: PlanFilters): boolean {
  const overlaps = (chosen: string | readonly string[], valuesOfPlan: () => readonly unknown[]) =>
    chosen.length === 0 || [chosen].flat().some((value) => valuesOfPlan().includes(value));

  return (
    overlaps(filters.selectedTrailerClassification, () => plan.idsOf('trailerClassifications')) &&
    overlaps(filters.selectedAssignedTrailerClassification, () => plan.shiftTrailerClassificationIds) &&
    overlaps(filters.selectedMaterialTypes, () =>
      splitCommaList(plan.materialTypeUltimateParentQualifiedNames),
    ) &&
    overlaps(filters.selectedBusinessUnits, () => [plan.businessUnitId]) &&
    overlaps(filters.filterByPlanner, () => [plan.plannerId]) &&
    overlaps(filters.filterByJobSite, () => [plan.jobSiteId]) &&
    overlaps(filters.filterByForeman, () => [
      plan.foremen.length > 0 ? WITH_FOREMEN : WITHOUT_FOREMEN,
      ...plan.foremen.map((foreman) => String(foreman.user_id)),
    ])
  );
}

/**
 * A search also finds plans whose shifts are all accepted. A plan that was called off always shows, because its trucks may
 * still be ordered.
 */
export function isDisplayed(plan: ViewPlan, search: string, shouldShowAcceptedShifts: boolean): boolean {
  if (search.trim()) return containsText(plan.jobName, search) || containsText(plan.jobNumber, search);

  return shouldShowAcceptedShifts || !plan.areAllShiftsAccepted || isCalledOff(plan);
}
