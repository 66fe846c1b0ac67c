import { useService } from '@core/services/use-service';
import { Tries } from '@data/persistence/tries';
import type { Absence } from '@features/plans/crew-clashes/absences';
import { formatKey } from '@lib/labels/key-labels';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { awayDuring } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { ServerErrors, type ServerErrorsProps } from '@ui/errors/server-errors';
import { ListItem } from '@ui/lists/list-item';
import { PhoneLink } from '@ui/rights/phone-link';
import { keepNumbersWhole } from '@ui/text/whole-numbers';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AssignmentConfirmations } from './assignment-confirmations';
import type { ReadOnlyEquipment, ReadOnlyLabor, ReadOnlyRequirement } from './read-only-crew';

const UNASSIGNED = <Badge tone="yellow">Unassigned</Badge>;

export const LaborRow = observer(function LaborRow({
  requirement,
  absence,
  obstacle,
  canUpdatePlan,
  onEdit,
}: {
  requirement: ReadOnlyLabor;
  absence?: Absence;
  /** Why this person can do no work at all any more, such as "No longer active". */
  obstacle?: string;
  canUpdatePlan: boolean;
  onEdit?: () => void;
}) {
  const { userId } = useService(SessionUser);
  const confirmations = useService(AssignmentConfirmations);
  const [tries] = useState(() => new Tries());
  const [failure, setFailure] = useState<ServerErrorsProps>({ errors: null });
  const { crewAssignmentConfirmation: confirmation, user, isAssigned, classificationName } = requirement;

  const canToggle = confirmation
    ? confirmation.currentUserCanUpdate
    : requirement.assignmentConfirmationUuid && user && (canUpdatePlan || user.id === userId);

  const confirmedBadge = confirmation && (
    <Badge tone={confirmation.isExplicit ? 'green' : 'grey'}>
      {confirmation.isExplicit ? 'Confirmed' : 'Seen'}
    </Badge>
  );

  return (
    <ListItem
      onClick={onEdit}
      icon={requirement.isForeman ? 'hard-hat' : 'user'}
      title={requirement.resource?.nickname ?? user?.name ?? classificationName}
      subtitle={joinPresent([isAssigned ? classificationName : null, requirement.timingEffective], ' · ')}
      aside={
        <>
          {obstacle && <Badge tone="red">{obstacle}</Badge>}
          {absence && (
            <AwayBadge {...{ requirement, absence }} reason={canUpdatePlan && absence.description} />
          )}
          {requirement.hasTimeSheet && <Badge variant="outline">Time sheet</Badge>}
          {isAssigned ? confirmedBadge : UNASSIGNED}
        </>
      }
      actions={
        canToggle && (
          <ClickTaskButton
            onClick={() => {
              setFailure({ errors: null });
              return tries.run(() => confirmations.toggleExplicitConfirmationTask.perform(requirement));
            }}
            onError={(errors) => setFailure({ heading: confirmations.operation, errors })}
          >
            {confirmation?.isExplicit ? 'Unconfirm' : 'Confirm'}
          </ClickTaskButton>
        )
      }
    >
      <PhoneLink person={user} />
      <Remark text={requirement.note} />
      <ServerErrors {...failure} className="mt-1.5" />
    </ListItem>
  );
});

export const EquipmentRow = observer(function EquipmentRow({
  requirement,
  absence,
  obstacle,
  onEdit,
}: {
  requirement: ReadOnlyEquipment;
  absence?: Absence;
  obstacle?: string;
  onEdit?: () => void;
}) {
  const { resource, isAssigned, classificationName, calculatedMobilizationMethod: method } = requirement;
  const { inboundMovementRequirement: inbound, outboundMovementRequirement: outbound } = requirement;
  const name = joinPresent([resource?.nickname, resource?.externalId], ' | ');
  const operator = requirement.laborRequirement?.resource?.nickname;
  // If the plan has got another machine since, the lowboy still moves the former one. An open position awaits the one that comes.
  const isForThis = (move: typeof inbound) => !resource || move?.equipmentId === resource.id;
  const origin = isForThis(inbound) && inbound?.origin?.name;
  const destination = isForThis(outbound) && outbound?.destination?.name;

  return (
    <ListItem
      onClick={onEdit}
      icon="equipment"
      title={name ? <span translate="no">{keepNumbersWhole(name)}</span> : classificationName}
      subtitle={joinPresent([isAssigned ? classificationName : null, requirement.timingEffective], ' · ')}
      aside={
        <>
          {obstacle && <Badge tone="red">{obstacle}</Badge>}
          {absence && <AwayBadge {...{ requirement, absence }} reason={absence.description} />}
          {method && <Badge variant="outline">{formatKey(method)}</Badge>}
          {!isAssigned && UNASSIGNED}
        </>
      }
    >
      <Remark
        text={joinPresent(
          [
            operator && `Run by ${operator}`,
            origin && `Comes from ${origin}`,
            destination && `Goes to ${destination}`,
          ],
          ' · ',
        )}
      />
      <Remark text={requirement.note} />
    </ListItem>
  );
});

/** A person's reason may be private, so only users who plan the crew read it. */
const AwayBadge = observer(function AwayBadge({
  requirement,
  absence,
  reason,
}: {
  requirement: ReadOnlyRequirement;
  absence: Absence;
  reason: Maybe<string> | false;
}) {
  const { startAtEffective: startAt, endAtEffective: endAt } = requirement;
  const away = awayDuring({ startAt, endAt }, absence, zoneOf(requirement));

  return <Badge tone="red">{joinPresent([capitalize(away), reason], ': ')}</Badge>;
});

function Remark({ text }: { text: string | null | undefined }) {
  return text ? <p className="text-xs whitespace-pre-line text-ink-muted">{text}</p> : null;
}
