import type { Day } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { ForecastWindow, MaterialQuantity } from './material-quantities';
import { lookupsOf } from './raw-materials';
import { RawMaterialsTable, TONS } from './raw-materials-table';

export const WINDOW_LABELS: Record<ForecastWindow, string> = {
  day: 'Day',
  night: 'Night',
  full: 'Whole day',
};

interface Props {
  window: ForecastWindow;
  /** The quantities of one site, direction and window. */
  quantities: readonly MaterialQuantity[];
  dates: readonly Day[];
}

/** Lists a window's tons of each of the suppliers' materials. On request, it also lists the raw materials of their mixes. */
export const WindowMaterials = observer(function WindowMaterials({ window, quantities, dates }: Props) {
  const [isShowingMixDesigns, setShowingMixDesigns] = useState(false);
  const specific = quantities.filter(({ materialType }) => !materialType.isGeneric);

  if (specific.length === 0) return null;

  return (
    <div className="grid min-w-0 grid-cols-1 content-start gap-1.5">
      <div className="flex items-center justify-between gap-2">
        <span className="font-medium">{WINDOW_LABELS[window]}</span>
        <Btn
          size="xs"
          variant="ghost"
          aria-expanded={isShowingMixDesigns}
          onClick={() => setShowingMixDesigns(!isShowingMixDesigns)}
        >
          {isShowingMixDesigns ? 'Hide mix designs' : 'Show mix designs'}
        </Btn>
      </div>

      {[...groupToMap(specific, ({ materialType }) => materialType)].map(([materialType, group]) => (
        <div key={materialType.id} className="flex justify-between gap-3 text-sm">
          <span className="truncate text-ink-muted">{materialType.displayName}</span>
          <span className="shrink-0 tabular-nums">{formatNumber(sumBy(group, 'tons'), TONS)} tons</span>
        </div>
      ))}

      {isShowingMixDesigns && (
        <RawMaterialsTable
          label={`${WINDOW_LABELS[window]} mix designs`}
          lookups={lookupsOf(specific, dates)}
        />
      )}
    </div>
  );
});
