import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, settled } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { asShown, recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { TractorOptions } from '@records/option-lists/vehicle-options';
import { Btn } from '@ui/buttons/btn';
import { followUp } from '@ui/forms/follow-up';
import type { Step } from '@ui/forms/step';
import { Checkbox } from '@ui/inputs/checkbox';
import { Dialog } from '@ui/overlays/dialog';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { ShiftProps } from '../frame/shift';

const NONE = 'none';

interface Props extends ShiftProps {
  reloadTrailers?: () => Step;
  onComplete?: () => void;
  onClose: () => void;
}

class TractorSwap extends ViewState<Props> {
  @tracked accessor tractorIdStagedForSwap: string | null = null;
  @tracked accessor isForTrailerToo = false;
  private shownTractorId = this.props.shift.tractorId;

  /** Until the shift has ended, its tractor follows from its trailer. So a change of the shift alone would be lost. */
  get movesTrailer(): boolean {
    return this.isForTrailerToo || !this.props.shift.hasEnded;
  }

  get tractors() {
    return this.use(TractorOptions).forTrucker(this.props.shift.acceptedTruckerId);
  }

  reassignShiftTractorTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { onComplete, onClose } = this.props;

    // Goes on if the dialog is closed. Otherwise the trailer could have the new tractor, and the shift the old one.
    const isSwapped = yield* toTheEnd(this, () => this.swap());
    if (!isSwapped) return;

    onComplete?.();
    onClose();
  });

  private *swap(): Flow<boolean> {
    const { shift, reloadTrailers } = this.props;
    const values = { tractorId: this.tractorIdStagedForSwap === NONE ? null : this.tractorIdStagedForSwap };
    const saveOptions = (failureMessage: string) =>
      ({ failureMessage, failureType: 'warning', overrulesOthers: true }) as const;

    // The trailer is saved first, so the shift is checked before that.
    const [unchanged] = yield* recheck(this, asShown([shift]), {
      noun: 'shift',
      load: () => all([shift.reload({ include: 'tractor' })]),
      whyNot: ({ tractorId }) =>
        ![null, this.shownTractorId, values.tractorId].includes(tractorId) && 'given another tractor',
    });
    this.shownTractorId = shift.tractorId;
    if (!unchanged) return false;

    if (this.movesTrailer && shift.trailer) {
      if (!(yield* trySave(shift.trailer, values, saveOptions('Unable to change trailer tractor'))))
        return false;
      // If this reload fails or is cancelled, the swap still goes on.
      if (reloadTrailers) yield* settled(spawn(this.use(Store), () => followUp(this, reloadTrailers)));
    }

    if (!(yield* trySave(shift, values, saveOptions('Unable to change shift tractor')))) return false;
    yield* followUp(this, () => shift.reload());

    return true;
  }
}

export const TractorSwapDialog = observer(function TractorSwapDialog(props: Props) {
  const { shift, onClose } = props;
  const swap = useViewState(TractorSwap, props);
  const { isRunning, start } = swap.reassignShiftTractorTask;
  const canSwap = shift.hasEnded || !!shift.trailerId;

  const tractors = sortBy(swap.tractors.value, 'number').map(({ id, number, plateNumber }) => ({
    value: id,
    label: `Tractor ${number ?? ''}`,
    description: plateNumber,
  }));

  return (
    <Dialog
      title="Swap Tractor"
      size="sm"
      onClose={onClose}
      staysOpen={isRunning}
      actions={
        <>
          <Btn onClick={onClose}>Cancel</Btn>
          <Btn
            variant="primary"
            isDisabled={!swap.tractorIdStagedForSwap}
            isPending={isRunning}
            onClick={() => start()}
          >
            Swap
          </Btn>
        </>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <Select<string>
          label="Tractor"
          hint={
            canSwap
              ? undefined
              : 'Choose a trailer first. Until the shift has ended, its tractor is that of its trailer.'
          }
          isDisabled={!canSwap}
          value={swap.tractorIdStagedForSwap ?? shift.tractorId}
          selectedLabel={shift.tractor && `Tractor ${shift.tractor.number ?? ''}`}
          onChange={(id: string) => (swap.tractorIdStagedForSwap = id)}
          options={[{ value: NONE, label: 'No tractor' }, ...tractors]}
          {...loadingProps(swap.tractors)}
        />
        {shift.trailer && (
          <Checkbox
            label={`Also make it the tractor of trailer ${shift.trailer.number ?? ''}`}
            hint={
              shift.hasEnded ? undefined : 'Until the shift has ended, its tractor is that of its trailer.'
            }
            isDisabled={!shift.hasEnded}
            value={swap.movesTrailer}
            onChange={(isOn) => (swap.isForTrailerToo = isOn)}
          />
        )}
      </div>
    </Dialog>
  );
});
