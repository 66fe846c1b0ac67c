import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { formatNumber } from '@lib/numbers/format-number';
import { isPresent, MISSING } from '@lib/values/presence';
import { CardBody } from '@ui/cards/card';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';

const INPUTS = [
  ['depth', 'Depth', 'inches'],
  ['width', 'Width', 'feet'],
  ['speed', 'Speed', 'ft/min'],
] as const;

class PavingRateState extends ViewState<{ density: number }> {
  readonly calculator = this.use(Store).create('production-rate-calculator', { density: this.props.density });

  override setUp(): void {
    this.onDestroy(() => this.calculator.rollback());
  }
}

/** Calculates how many tons a crew can pave, from the size of the mat and the speed of the paver. Nothing is saved. */
export const PavingRate = observer(function PavingRate({ density }: { density: number }) {
  const { calculator } = useViewState(PavingRateState, { density });
  const { validations } = calculator;

  return (
    <CardBody className="grid grid-cols-2 items-end gap-3 sm:grid-cols-4">
      {INPUTS.map(([name, label, unit]) => (
        <NumberInput
          key={name}
          label={label}
          suffix={unit}
          value={calculator[name] ?? null}
          error={isPresent(calculator[name]) ? validations.attr(name).messages[0] : undefined}
          onChange={(value) => (calculator[name] = value)}
        />
      ))}
      <p aria-live="polite">
        <span className="block text-xs text-ink-muted">Production rate</span>
        <b>
          {validations.isValid
            ? `${formatNumber(calculator.productionRate, { format: '0,0' })} tonnes an hour`
            : MISSING}
        </b>
      </p>
    </CardBody>
  );
});
