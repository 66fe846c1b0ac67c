import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { Fetch } from '@data/persistence/fetch';
import { trySave } from '@data/persistence/try-save';
import { formatKey } from '@lib/labels/key-labels';
import type { Maybe } from '@lib/values/presence';
import type { Rate } from '@records/rates/rate';
import { RateMetadata } from '@records/rates/rate-metadata';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { PricePerUnit } from './price';

const STATUS_HELP: Record<string, string> = {
  inactive: 'Prevents rate from being matched with any further tenders.',
};

interface Version {
  event?: string;
  user?: { name?: string | null } | null;
}

export const RateDetails = observer(function RateDetails({
  rate,
  isEditable,
}: {
  rate: Rate;
  isEditable: boolean;
}) {
  const fetch = useService(Fetch);
  const metadata = useService(RateMetadata);

  const createdBy = useComputedTask(rate.id, function* (id) {
    const versions = (yield* fetch.meta('rate', id, 'version_changes')) as Maybe<Version[]>;

    return versions?.find(({ event }) => event === 'create')?.user?.name;
  });

  const statusTask = useTask({ policy: 'enqueue' }, function* (status: string): Flow {
    yield* trySave(rate, { status });
  });

  return (
    <Card title="Details">
      <CardRow label="Price per unit">
        <PricePerUnit amount={rate.pricePerUnit} rate={rate} />
      </CardRow>
      {rate.adjustments.length > 0 && (
        <CardRow label="Adjusted price today">
          <PricePerUnit amount={rate.adjustedPricePerUnit} rate={rate} />
        </CardRow>
      )}
      <CardRow label="Unit">{rate.serviceTypeUnitOfMeasure?.label}</CardRow>
      <CardRow label="Importance">{formatKey(rate.importance)}</CardRow>
      <CardRow label="Created by" isLoading={createdBy.isLoading}>
        {createdBy.value}
      </CardRow>
      {isEditable && (
        <CardRow label="Status">
          <Select<string>
            label="Status"
            isLabelHidden
            size="sm"
            className="max-w-xs"
            {...loadingProps(metadata.metadata)}
            options={metadata.statuses.map((value) => ({
              value,
              label: formatKey(value),
              description: STATUS_HELP[value],
            }))}
            selectedLabel={formatKey(rate.status)}
            value={rate.status}
            onChange={statusTask.start}
          />
        </CardRow>
      )}
    </Card>
  );
});
