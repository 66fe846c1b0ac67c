import { useService } from '@core/services/use-service';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { formatNumber } from '@lib/numbers/format-number';
import { ProgressBar } from '@ui/loading/progress-bar';
import { observer } from 'mobx-react-lite';
import { RowSettings } from './row-settings';

const whole = (amount: number) => formatNumber(amount, { format: '0,0' });

/** Tons delivered against tons planned. */
export const PlanProgress = observer(function PlanProgress({ plan }: { plan: SummaryPlan }) {
  const settings = useService(RowSettings);
  const planned = plan.quantityViaMaterialTypes;
  const delivered = plan.tons ?? 0;
  const showsDelivered = settings.shows('Production Stats') && delivered > 0;

  return (
    <div className="space-y-1 text-ink-muted tabular-nums">
      {showsDelivered ? (
        <p>
          <span className="font-medium text-ink">{whole(delivered)}</span>{' '}
          {planned > 0 && `of ${whole(planned)} `}tons
        </p>
      ) : (
        planned > 0 && <p>{whole(planned)} tons</p>
      )}

      {settings.shows('Production Stats') && planned > 0 && (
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
