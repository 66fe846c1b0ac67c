import { toggled } from '@lib/lists/membership';
import { humanize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { Checkbox } from '@ui/inputs/checkbox';
import { nameOf, recipientsAmong, userIdOf } from './recipients';

/** People who can be picked with one press, such as the drivers who have not checked in. */
export interface RecipientGroup {
  label: string;
  userIds: readonly Maybe<string>[];
}

export interface PlanRecipientsProps {
  defaultRecipients: readonly BroadcastRecipient[];
  selectedUserIds: readonly string[];
  onSelectUserIds: (userIds: readonly string[]) => void;
  groups?: readonly RecipientGroup[];
}

/** Chooses among the possible recipients of a plan's messages. */
export function PlanRecipients({
  defaultRecipients,
  selectedUserIds,
  onSelectUserIds,
  groups = [],
}: PlanRecipientsProps) {
  const idsAmong = (ids: readonly Maybe<string>[]) => recipientsAmong(defaultRecipients, ids).map(userIdOf);
  const selected = idsAmong(selectedUserIds);

  return (
    <div className="grid grid-cols-1 gap-3">
      <BtnWell size="sm" className="justify-start">
        {groups.map(({ label, userIds }) => (
          <Btn
            key={label}
            isDisabled={idsAmong(userIds).length === 0}
            onClick={() => onSelectUserIds(idsAmong(userIds))}
          >
            {label} ({idsAmong(userIds).length})
          </Btn>
        ))}
        <Btn isDisabled={selected.length === 0} onClick={() => onSelectUserIds([])}>
          Clear
        </Btn>
      </BtnWell>

      <div className="grid grid-cols-[repeat(auto-fill,minmax(12rem,1fr))] gap-2">
        {defaultRecipients.map((recipient) => (
          <Checkbox
            key={recipient.user_id}
            label={nameOf(recipient)}
            hint={recipient.reasons?.map(humanize).join(', ')}
            value={selected.includes(userIdOf(recipient))}
            onChange={() => onSelectUserIds(toggled(selected, userIdOf(recipient)))}
          />
        ))}
      </div>
    </div>
  );
}
