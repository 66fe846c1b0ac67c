import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { whyUnable } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { DriversAndTrailersForTrucker } from '@records/option-lists/drivers-and-trailers-for-trucker';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

type Props = ClearableProps<string> & {
  truckerId: string;
  driverId?: Maybe<string>;
  /** Returns true for the trailers to offer. The chosen one always shows. */
  only?: (trailer: RecordOf<'trailer'>) => boolean;
};

/** Chooses one of a trucker's trailers. The trailers that the driver has pulled come first: the last one, then the most frequent. */
export const TrailerPicker = observer(function TrailerPicker(props: Props) {
  const { truckerId, driverId, only } = props;
  const lists = useService(DriversAndTrailersForTrucker);
  const trailers = lists.trailersForTrucker(truckerId);

  const driver = driverId
    ? lists.driversForTrucker(truckerId).value?.find(({ id }) => id === driverId)
    : null;
  const { previous, frequencies = [] } = driver?.meta.trailer_coassignment_statistics ?? {};

  const all = (trailers.value ?? [])
    .filter((trailer) => !only || only(trailer) || trailer.id === props.value)
    .map((trailer) => ({
      value: trailer.id,
      label: trailer.number ?? 'No number',
      description: whyUnable(trailer) ?? trailer.trailerClassification?.name,
    }));
  const pulled = (ids: readonly unknown[], group: string) =>
    ids
      .flatMap((id) => all.filter(({ value }) => value === String(id)))
      .map((option) => ({ ...option, group }));

  const familiar = [
    ...pulled([previous?.id], 'Pulled last'),
    ...pulled(
      sortBy(frequencies, ({ count }) => -count).map(({ id }) => id),
      'Pulled before',
    ),
  ];
  const others = familiar.length > 0 ? all.map((option) => ({ ...option, group: 'Other trailers' })) : all;

  return (
    <Select<string>
      {...props}
      {...loadingProps(trailers)}
      options={uniqBy([...familiar, ...others], 'value')}
    />
  );
});
