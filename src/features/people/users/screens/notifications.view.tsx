import { yesNo } from '@lib/labels/value-labels';
import { joinPresent } from '@lib/text/join';
import type { User } from '@records/users/user';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { NotificationFeedSwitch } from '../preferences/preference-switches';
import { UserPage } from '../user-page';

export const NotificationsView = observer(function NotificationsView() {
  return (
    <UserPage title="Notifications" icon="bell">
      {(user) => (
        <Card>
          {user.meta.current_user_can_update === false ? (
            <>
              <CardRow label="Notification feed">{yesNo(user.isGeneratingNotificationPosts)}</CardRow>
              <CardRow label="Notification rules">
                {user.notificationPreferencesExplicit && (
                  <span className="whitespace-pre-line">{user.notificationPreferencesExplicit}</span>
                )}
              </CardRow>
            </>
          ) : (
            <>
              <NotificationFeedSwitch user={user} />
              <NotificationRules user={user} />
            </>
          )}
        </Card>
      )}
    </UserPage>
  );
});

/** Edits the rules by which the tool Alertoo notifies a user. A user without rules has to turn it on first. */
const NotificationRules = observer(function NotificationRules({ user }: { user: User }) {
  const field = useAutosaveField(user, 'notificationPreferencesExplicit', { label: 'Notification rules' });
  const [isAlertooEnabled, setAlertooEnabled] = useState(!!user.notificationPreferencesExplicit);
  const [rule, setRule] = useState('');

  function addRule() {
    if (!rule.trim()) return;

    field.onChange(joinPresent([field.value?.trimEnd(), rule.trim()], '\n'));
    field.onCommit?.();
    setRule('');
  }

  if (!isAlertooEnabled && !user.notificationPreferencesExplicit)
    return (
      <CardBody className="flex flex-wrap items-center justify-between gap-3">
        <p className="text-ink-muted">Write your own rules for what you are notified of.</p>
        <Btn icon="bell" onClick={() => setAlertooEnabled(true)}>
          Enable Alertoo
        </Btn>
      </CardBody>
    );

  return (
    <CardBody className="grid grid-cols-1 gap-3">
      <TextArea {...field} hint="One rule a line." />
      <div className="flex items-end gap-2">
        <TextInput label="New rule" className="grow" value={rule} onChange={setRule} onCommit={addRule} />
        <Btn icon="plus" isDisabled={!rule.trim()} onClick={addRule}>
          Add Rule
        </Btn>
      </div>
    </CardBody>
  );
});
