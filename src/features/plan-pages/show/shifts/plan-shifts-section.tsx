import type { RecordOf } from '@core/store/record-types';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { AcceptedShiftsView } from './accepted-shifts-view';
import { PlannedShiftsView } from './planned-shifts-view';

const VIEWS = [
  { value: 'planned', label: 'Planned', View: PlannedShiftsView },
  { value: 'accepted', label: 'Accepted', View: AcceptedShiftsView },
] as const;

interface Props {
  plan: RecordOf<'job-production-plan'>;
  view: string;
  onSelectView: (view: string) => void;
}

/** The shifts on a plan's page: as planned, and as accepted by truckers. */
export function PlanShiftsSection({ plan, view, onSelectView }: Props) {
  const { value, View } = VIEWS.find((each) => each.value === view) ?? VIEWS[0];

  return (
    <>
      <CardViewSwitch
        aria-label="View of the shifts"
        options={VIEWS}
        selected={value}
        onSelect={onSelectView}
      />
      <View plan={plan} />
    </>
  );
}
