import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { formatNumber, formatPercentage, formatPrice } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { RATE_INCLUDES, type Rate } from '@records/rates/rate';
import type { RateAdjustment } from '@records/rates/rate-adjustment';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { discardEdits } from '../rates/rate-records';
import { AdjustmentFields } from './adjustment-fields';
import { IndexStepsTable } from './index-steps-table';
import { NoIndexValue } from './no-index-value';

class AdjustmentEditor extends ViewState<{ rate: Rate }> {
  @tracked accessor adjustment: RateAdjustment | undefined;

  override setUp(): void {
    this.onDestroy(this.close);
  }

  open(adjustment?: RateAdjustment): void {
    this.adjustment = adjustment ?? this.use(Store).create('rate-adjustment', { rate: this.props.rate });
  }

  readonly close = (): void => {
    if (this.adjustment) discardEdits(this.adjustment);
    this.adjustment = undefined;
  };
}

export const AdjustmentsCard = observer(function AdjustmentsCard({
  rate,
  isEditable,
}: {
  rate: Rate;
  isEditable: boolean;
}) {
  const editor = useViewState(AdjustmentEditor, { rate });
  const [stepsOf, setStepsOf] = useState<RateAdjustment>();
  const saved = rate.adjustments.filter(({ isNew }) => !isNew);

  return (
    <Card
      title="Adjustments"
      actions={
        isEditable && (
          <Btn size="sm" icon="plus" onClick={() => editor.open()}>
            Add Adjustment
          </Btn>
        )
      }
    >
      {saved.length === 0 ? (
        <EmptyState isCompact title="The price follows no cost index" />
      ) : (
        <List aria-label="Adjustments">
          {saved.map((adjustment) => (
            <ListItem
              key={adjustment.id}
              title={adjustment.costIndex?.name}
              subtitle={describe(adjustment)}
              aside={
                adjustment.hasValueToday ? `${formatPrice(adjustment.currentAmount)} today` : <NoIndexValue />
              }
            >
              <div className="mt-2 flex flex-wrap gap-2">
                <Btn size="sm" icon="table" onClick={() => setStepsOf(adjustment)}>
                  Index Steps
                </Btn>
                {isEditable && (
                  <>
                    <Btn size="sm" icon="edit" onClick={() => editor.open(adjustment)}>
                      Edit
                    </Btn>
                    <DeleteBtn model={adjustment} size="sm" label="Delete" />
                  </>
                )}
              </div>
            </ListItem>
          ))}
        </List>
      )}
      {editor.adjustment && <AdjustmentDialog adjustment={editor.adjustment} onClose={editor.close} />}
      {stepsOf && (
        <Dialog
          title="Index Steps"
          description={stepsOf.costIndex?.name}
          size="lg"
          onClose={() => setStepsOf(undefined)}
        >
          <div className="grid grid-cols-1 gap-4">
            <IndexStepsTable adjustment={stepsOf} />
          </div>
        </Dialog>
      )}
    </Card>
  );
});

const AdjustmentDialog = observer(function AdjustmentDialog(props: {
  adjustment: RateAdjustment;
  onClose: () => void;
}) {
  const { adjustment, onClose } = props;
  const form = useForm({
    model: adjustment,
    *submit(): Flow {
      yield* expectNewIndex(adjustment);
      yield* adjustment.save();
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Adjustment" size="lg" onClose={onClose}>
      <AdjustmentFields form={form} adjustment={adjustment} />
    </FormDialog>
  );
});

/** Fails if the rate follows this index already. A colleague may have added it since the page was loaded. */
function* expectNewIndex({ rate, costIndexId, costIndex, isNew }: RateAdjustment): Flow {
  if (!isNew || !rate) return;

  yield* rate.reload({ include: RATE_INCLUDES });
  if (rate.adjustments.some((each) => !each.isNew && each.costIndexId === costIndexId))
    throw refusal(`This rate now follows ${costIndex?.name ?? 'another cost index'}.`);
}

function describe(adjustment: RateAdjustment): string {
  const { zeroInterceptRatio, zeroInterceptValue, adjustmentMin, adjustmentMax } = adjustment;

  return joinPresent(
    [
      `${formatPercentage(zeroInterceptRatio)} of the price, from a base of ${formatNumber(zeroInterceptValue, { format: '0,0.00[00]' })}`,
      adjustmentMin != null && `at least ${formatPrice(adjustmentMin)}`,
      adjustmentMax != null && `at most ${formatPrice(adjustmentMax)}`,
      adjustment.preventRatingWhenIndexValueMissing && 'no rating without an index value',
    ],
    ' · ',
  );
}
