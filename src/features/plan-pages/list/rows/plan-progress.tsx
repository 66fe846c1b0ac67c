import { useService } from '@core/services/use-service';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { formatNumber } from '@lib/numbers/format-number';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { ProgressBar } from '@ui/loading/progress-bar';
import { observer } from 'mobx-react-lite';
import { RowSettings } from './row-settings';

const whole = (amount: number) => formatNumber(amount, { format: '0,0' });

/** Compares the delivered tons with the planned ones. */
export const PlanProgress = observer(function PlanProgress({ plan }: { plan: SummaryPlan }) {
  const settings = useService(RowSettings);
  const planned = plan.quantityViaMaterialTypes;
  const delivered = plan.tons ?? 0;
  const showsStats = settings.shows('Production Stats') && (delivered > 0 || !isCalledOff(plan));

  return (
    <div className="space-y-1 text-ink-muted tabular-nums">
      {showsStats && delivered > 0 ? (
        <p>
          <span className="font-medium text-ink">{whole(delivered)}</span>{' '}
          {planned > 0 && `of ${whole(planned)} `}tons
        </p>
      ) : (
        planned > 0 && <p>{whole(planned)} tons</p>
      )}

      {showsStats && planned > 0 && (
        <ProgressBar
          label="Delivered"
          isLabelHidden
          value={delivered}
          max={planned}
          tone={delivered >= planned ? 'green' : 'accent'}
        />
      )}

      {settings.shows('Material Volume') && planned > 0 && (
        <p className="text-xs">{whole(plan.volumeViaMaterialTypes)} cubic yards</p>
      )}
    </div>
  );
});
