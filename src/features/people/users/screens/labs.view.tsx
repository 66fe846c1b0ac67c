import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { Card, CardBody } from '@ui/cards/card';
import { TextArea } from '@ui/inputs/text-area';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { Labs } from '../labs/labs';
import { DarkModeSwitch } from '../preferences/preference-switches';
import { UserPage } from '../user-page';

const CONSOLES = [
  { title: 'API Docs', subtitle: "The server's documentation", path: '/docs' },
  { title: 'Blazer', subtitle: 'Database queries and reports', path: '/admin/blazer' },
  { title: 'Flipper', subtitle: 'Feature switches', path: '/admin/flipper' },
  { title: 'Sidekiq', subtitle: 'Background jobs', path: '/sidekiq' },
];

export const LabsView = observer(function LabsView() {
  const labs = useViewState(Labs, {});
  const page = useService(Page);
  const translation = useService(GoogleTranslate);
  const flashMessages = useService(FlashMessages);
  const { isAdmin, userId } = useService(SessionUser);

  function forgetTranslations() {
    translation.deleteTranslationCache();
    flashMessages.success('Translations cleared.');
  }

  return (
    <UserPage title="Labs" icon="flask">
      {(user) => (
        <>
          <Card title="Server Consoles">
            <List>
              {CONSOLES.map(({ path, ...texts }) => (
                <ListItem key={path} {...texts} icon="external-link" onClick={() => labs.openConsole(path)} />
              ))}
            </List>
          </Card>

          <Card title="Tools">
            {user.meta.current_user_can_update && <DarkModeSwitch user={user} />}
            <BtnWell chrome="footer">
              <Btn icon="refresh" onClick={() => page.reload()}>
                Reload Page
              </Btn>
              <Btn icon="language" onClick={forgetTranslations}>
                Clear Translations
              </Btn>
              {(isAdmin || user.id === userId) && (
                <Btn
                  icon="key"
                  isPending={labs.resetAuthTokenTask.isRunning}
                  onClick={() => labs.resetAuthTokenTask.start(user.id)}
                >
                  Reset Auth Token
                </Btn>
              )}
            </BtnWell>
          </Card>

          {(isAdmin || user.id === userId) && (
            <Card title="Mock Data">
              <CardBody>
                <TextArea
                  label="JSON"
                  hint="Kept in this browser. The page reloads when it is set."
                  value={labs.mockDataText}
                  error={labs.isValidMockJSON ? null : 'This is not valid JSON.'}
                  onChange={labs.validateMockData}
                />
              </CardBody>
              <BtnWell chrome="footer">
                <Btn onClick={labs.setMockData}>Set Mock Data</Btn>
              </BtnWell>
            </Card>
          )}
        </>
      )}
    </UserPage>
  );
});
