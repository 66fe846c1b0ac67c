import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type Uploads, useUploads } from '@features/record-controls/attachments/uploads';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import type { FormController } from '@ui/forms/form-controller';
import { useForm } from '@ui/forms/use-form';
import { addTeamMemberToActionItem } from '../item/team-changes';
import type { ResponsibleOrganization } from '../responsible-organization';

type ActionItem = RecordOf<'action-item'>;

export const SAVE_META = { action_item: 'version_changes,team_member_options' };

/** The people on a new item's team. They are saved once the item exists. */
class PlannedTeam extends ViewState<{ item: ActionItem }> {
  @tracked accessor responsibleId: string | null = null;
  @tracked accessor memberIds: readonly string[] = [];
  @tracked accessor subscribes = false;

  /** False for a saved item. Its team is changed on its page. */
  readonly isOffered = this.props.item.isNew;

  /** Clears the chosen people, because another organization has other members. */
  moveTo({ type, id }: ResponsibleOrganization): void {
    const { item } = this.props;

    item.responsibleOrganizationId = null;
    item.responsibleOrganizationModelName = type;
    item.responsibleOrganizationId = id;
    this.responsibleId = null;
    this.memberIds = [];
  }

  /** Adds the chosen people to the item's team. After a refusal, the next try adds only those who are missing. */
  *save(): Flow {
    const { item } = this.props;

    for (const userId of uniq(compact([this.responsibleId, ...this.memberIds]))) {
      if (item.actionItemTeamMembersIds.includes(userId)) continue;
      yield* addTeamMemberToActionItem(item, userId, { isResponsiblePerson: userId === this.responsibleId });
    }

    if (this.subscribes && !item.isSessionUserTeamMember) yield* this.subscribe(item);
  }

  private *subscribe(actionItem: ActionItem): Flow {
    const member = this.use(Store).create('action-item-team-member', {
      actionItem,
      userId: this.use(SessionUser).userId,
    });

    yield* saveValues(member, {}, { include: 'user' });
    this.use(FlashMessages).success('Subscribed! You will be notified of updates to this action item');
    yield* actionItem.reloadRelationship('actionItemTeamMembers');
  }
}

export interface ActionItemEditor {
  form: FormController<ActionItem, void>;
  team: PlannedTeam;
  uploads: Uploads;
}

export function useActionItemEditor(item: ActionItem, afterSave: () => void): ActionItemEditor {
  const team = useViewState(PlannedTeam, { item });
  const uploads = useUploads();

  const form = useForm({
    model: item,
    rules: () => ({ title: validates.presence() }),
    *submit(): Flow {
      yield* uploads.attachOnceSaved(item.save({ include: 'action-item-team-members', meta: SAVE_META }));
      yield* team.save();
    },
    afterSubmit: () => afterSave(),
  });

  return { form, team, uploads };
}
