import type { CrewPlan } from '@features/crews/navigation/plan-choices';
import { formatDay, formatInZone, formatTimeOfDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { planZone } from '@records/plans/plan-zone';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { InlineAttributeEditor } from '@ui/inline-editors/inline-attribute-editor';
import { TextArea } from '@ui/inputs/text-area';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';

const PROGRESS = [
  ['Accepted', 'isAccepted'],
  ['Offered', 'isOffered'],
  ['Ordered', 'isOrdered'],
  ['Rejected', 'isRejected'],
] as const;

/** The card's plan in full: who is on it, how far its trucks are, and its notes. */
export const PlanDetails = observer(function PlanDetails({
  plan,
  onClose,
}: {
  plan: CrewPlan;
  onClose: () => void;
}) {
  const { requirements, uncancelledShifts: shifts } = useCrewBoard().objects.of(plan);

  return (
    <Dialog
      title={plan.label}
      description={`${formatDay(plan.startOn, 'dddd, MMM D')}, ${formatTimeOfDay(plan.startTime) || 'no time'}`}
      isDismissable
      onClose={onClose}
    >
      <div className="grid grid-cols-1 gap-4">
        <Card title="Crew">
          {requirements.length === 0 && (
            <CardBody className="text-ink-muted">Nobody is asked for yet.</CardBody>
          )}
          {sortBy(requirements, (each) => each.resourceClassification?.name).map((each) => (
            <CardRow key={each.clientId} label={each.resourceClassification?.name ?? 'Unclassified'}>
              {each.isAssigned ? each.resource?.nickname : <Badge tone="yellow">Open</Badge>}
              <span className="ml-2 text-ink-muted">
                {formatInZone(each.startAtEffective, 'LT', planZone(plan))}
              </span>
            </CardRow>
          ))}
        </Card>

        {shifts.length > 0 && (
          <Card title="Trucks">
            {PROGRESS.map(([label, isSo]) => (
              <CardRow key={label} label={label}>
                {shifts.filter((shift) => shift[isSo]).length} of {shifts.length}
              </CardRow>
            ))}
          </Card>
        )}

        <InlineAttributeEditor modelName="job-production-plan" id={plan.id} attribute="notes">
          {(field) => <TextArea {...field} value={field.value ?? ''} rows={3} />}
        </InlineAttributeEditor>
      </div>
    </Dialog>
  );
});
