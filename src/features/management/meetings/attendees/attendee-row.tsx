import { Badge } from '@ui/badges/badge';
import { Checkbox } from '@ui/inputs/checkbox';
import { ListItem } from '@ui/lists/list-item';
import { MenuItem } from '@ui/overlays/menu';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { Attendance } from './attendance';

interface Props {
  name: string;
  attendance: Attendance;
  isOrganizer: boolean;
  isReadOnly?: boolean;
  onChange: (values: Partial<Attendance>) => void;
  onMakeOrganizer: () => void;
  onRemove: () => void;
}

export const AttendeeRow = observer(function AttendeeRow(props: Props) {
  const { name, attendance, isOrganizer, isReadOnly, onChange } = props;
  const { isPresent, isPresenceRequired, locationKind } = attendance;
  const isRemote = locationKind === 'remote';

  return (
    <ListItem
      title={name}
      subtitle={
        <Facts
          of={[
            isPresent ? 'Present' : null,
            isRemote ? 'Remote' : 'On site',
            isPresenceRequired ? null : 'Optional',
          ]}
        />
      }
      aside={isOrganizer && <Badge size="xs">Organizer</Badge>}
      leading={
        <Checkbox
          label={`${name} is present`}
          isLabelHidden
          isDisabled={isReadOnly}
          value={isPresent}
          onChange={(isOn) => onChange({ isPresent: isOn })}
        />
      }
      menu={
        isReadOnly ? undefined : (
          <>
            <MenuItem onClick={() => onChange({ locationKind: isRemote ? 'on_site' : 'remote' })}>
              {isRemote ? 'Attends On Site' : 'Attends Remotely'}
            </MenuItem>
            <MenuItem onClick={() => onChange({ isPresenceRequired: !isPresenceRequired })}>
              {isPresenceRequired ? 'Make Optional' : 'Make Required'}
            </MenuItem>
            {!isOrganizer && <MenuItem onClick={props.onMakeOrganizer}>Make Organizer</MenuItem>}
            <MenuItem isDestructive onClick={props.onRemove}>
              Remove
            </MenuItem>
          </>
        )
      }
    />
  );
});
