import { useNavigate, useRoute } from '@core/router/use-route';
import { useTask } from '@core/views/use-task';
import { tryDelete } from '@data/persistence/try-save';
import { organizationDeleted } from '@features/organizations/directory/organization-deleted';
import type { Developer } from '@records/developers/developer';
import { listOrHome } from '@session/guards/list-or-home';
import { DEVELOPER } from '@session/navigation/perspectives';
import { DeveloperRoute } from '@session/perspectives/developer-route';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Confirm } from '@ui/overlays/confirm';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { AttributeList } from '@ui/settings/attribute-list';
import type { SettingOption } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';

const SETTING_OPTIONS: SettingOption<'developer'>[] = [
  { model: 'developer', attribute: 'name', attributeType: 'text' },
  { model: 'developer', attribute: 'externalDeveloperId', attributeType: 'text', label: 'External ID' },
  { model: 'developer', attribute: 'weigherSealLabel', attributeType: 'text' },
  {
    model: 'developer',
    attribute: 'isPrevailingWage',
    attributeType: 'boolean',
    label: 'Is Prevailing Wage Applicable?',
    explicitAttribute: 'isPrevailingWageExplicit',
    isInheritable: true,
  },
];

export const EditDeveloperView = observer(function EditDeveloperView() {
  const route = useRoute(DeveloperRoute);
  const navigate = useNavigate();
  const isEditable = route.use(SessionUser).isManagerOfDeveloper;

  const deleteTask = useTask({ policy: 'drop' }, function* (developer: Developer) {
    const isConfirmed = yield* route.use(Confirm).ask({
      title: 'Delete this developer?',
      message: 'This cannot be undone.',
      confirmLabel: 'Delete Developer',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    const failureMessage = 'There was a problem deleting the developer.';
    if (!(yield* tryDelete(developer, { failureMessage }))) return;

    organizationDeleted(developer);
    navigate(listOrHome(route, '~developers'), { replace: true });
  });

  return (
    <RecordPage
      from={route.modelTask}
      title="Settings"
      icon="settings"
      width="narrow"
      header={(developer) => ({
        title: 'Settings',
        subtitle: developer.name,
        actions: <BtnLinkTo to={DEVELOPER}>Done</BtnLinkTo>,
        menu: isEditable && (
          <MenuItem icon="trash-alt" isDestructive onClick={() => deleteTask.start(developer)}>
            Delete
          </MenuItem>
        ),
      })}
    >
      {(developer) => (
        <AttributeList
          options={SETTING_OPTIONS.map((setting) => ({ ...setting, isEditable }))}
          models={{ developer }}
          afterSave={(saved) => saved.reload()}
        />
      )}
    </RecordPage>
  );
});
