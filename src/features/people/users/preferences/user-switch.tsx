import { saveValues } from '@data/persistence/save-values';
import type { User } from '@records/users/user';
import { USER_META } from '@session/perspectives/user-route';
import { CardBody } from '@ui/cards/card';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';

interface Props {
  user: User;
  label: string;
  hint: string;
  isOn: boolean;
  valuesFor: (isOn: boolean) => Partial<User>;
}

/** A preference that is saved at once. If the server refuses, the switch goes back, and the server's message shows. */
export const UserSwitch = observer(function UserSwitch({ user, label, hint, isOn, valuesFor }: Props) {
  const field = useAutosave({
    label,
    subject: user,
    value: isOn,
    save: (wanted) => saveValues(user, valuesFor(wanted), { meta: { user: USER_META } }),
  });

  return (
    <CardBody>
      <Switch {...field} value={field.error ? isOn : field.value} hint={hint} />
    </CardBody>
  );
});
