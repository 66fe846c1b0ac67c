import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { CrewClashes } from '@features/plans/crew-clashes/crew-clashes';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { formatStartTime } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { InlineAttributeEditor } from '@ui/inline-editors/inline-attribute-editor';
import { TextArea } from '@ui/inputs/text-area';
import { LoadingRows } from '@ui/loading/loading-rows';
import { Dialog } from '@ui/overlays/dialog';
import { FailedPart } from '@ui/states/failed-part';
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
  const board = useCrewBoard();
  const clashes = useService(CrewClashes);
  const formatInPlace = useFormatInPlace();
  const { requirements, uncancelledShifts: shifts } = board.objects.of(plan);

  // Loads the whole crew, because the board has only the open requirements of its own classifications.
  const crew = useComputedTask(plan.id, function* (id) {
    yield* board.requirements.reloadForPlans([id]);
    return true;
  });

  return (
    <Dialog
      title={plan.label}
      description={`${formatDay(plan.startOn, 'dddd, MMM D')}, ${formatStartTime(plan) || 'no time'}`}
      isDismissable
      onClose={onClose}
    >
      <div className="grid grid-cols-1 gap-4">
        <Card title="Crew">
          <FailedPart from={crew} />
          {crew.isLoading && <LoadingRows count={2} />}
          {requirements.length === 0 && crew.value && (
            <CardBody className="text-ink-muted">Nobody is asked for yet.</CardBody>
          )}
          {sortBy(requirements, (each) => each.resourceClassification?.name).map((each) => (
            <CardRow key={each.clientId} label={each.resourceClassification?.name ?? 'Unclassified'}>
              {each.isAssigned ? each.resource?.nickname : <Badge tone="yellow">Open</Badge>}
              <span className="ml-2 text-ink-muted">
                {formatInPlace(each.startAtEffective, 'LT', zoneOf(plan))}
              </span>
              {clashes.of(each, board.absences.all).map((clash) => (
                <Badge key={clash} tone="red" className="ml-2">
                  {clash}
                </Badge>
              ))}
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

        <Card title="Notes">
          <CardBody>
            <InlineAttributeEditor modelName="job-production-plan" id={plan.id} attribute="notes">
              {(field) => <TextArea {...field} value={field.value ?? ''} rows={3} />}
            </InlineAttributeEditor>
          </CardBody>
        </Card>
      </div>
    </Dialog>
  );
});
