import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { type MixComponent, withPercentages } from '@records/materials/mix';

interface MixedTicket {
  readonly tons: Maybe<number>;
  readonly materialSite: Maybe<{ readonly id: string }>;
  readonly materialMixDesign: Maybe<{ readonly mix: readonly MixComponent[] }>;
}

/** Returns the tons of a raw material in the tickets of a site. Each ticket counts by its own mix design. */
export function getQuantityForSite(
  tickets: readonly MixedTicket[],
  materialTypeId: string,
  materialSiteId: string,
): number {
  return sumBy(
    tickets.filter(({ materialSite }) => materialSite?.id === materialSiteId),
    ({ tons, materialMixDesign }) => {
      const component = withPercentages(materialMixDesign?.mix ?? []).find(
        (each) => each.materialTypeId === materialTypeId,
      );

      return (tons ?? 0) * (component?.percentage ?? 0);
    },
  );
}
