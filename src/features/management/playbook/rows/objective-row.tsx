import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { trySave, tryDelete } from '@data/persistence/try-save';
import { sortByDescending } from '@lib/lists/sort-by';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { BRANCH } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { FormGrid } from '@ui/forms/form-section';
import { Icon } from '@ui/icons/icon';
import { Confirm } from '@ui/overlays/confirm';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ObjectiveForm } from '../form/objective-form';
import { PlayPicker } from '../play-picker';
import type { PlaybookScreen } from '../screens/playbook-screen';
import type { KeyResult, Objective, ObjectiveTree } from '../tree/objective-tree';
import { ObjectiveCaptainEditor } from './captain-editor';
import { DriveChart } from './drive-chart';
import { KeyResultRow } from './key-result-row';
import { ObjectiveSummary } from './objective-summary';
import type { PlaybookContext } from './playbook-context';
import { Progress } from './progress';

interface Props {
  objective: Objective;
  playbook: PlaybookContext;
  isOpenAtFirst?: boolean;
}

/** An objective. It unfolds to show its key results and the objectives beneath it. */
export const ObjectiveRow = observer(function ObjectiveRow({
  objective,
  playbook,
  isOpenAtFirst = false,
}: Props) {
  const { screen } = playbook;
  const { tree, isExpanded, win } = screen;

  // "Expand all", and a link to a key result in this row, overrule what the user has opened or closed before.
  const [choice, setChoice] = useState<{ isOpen: boolean; expandAll: boolean | undefined; win: string }>();
  const isLinkedTo =
    win !== '' && tree.branchOf(objective).some((each) => each.isA('key-result') && each.id === win);
  const isChoiceLatest = choice?.expandAll === isExpanded && (!isLinkedTo || choice?.win === win);
  const isOpen = choice && isChoiceLatest ? choice.isOpen : isLinkedTo || (isExpanded ?? isOpenAtFirst);

  const children = tree.childrenOf(objective).filter((child) => !child.isAbandoned);

  return (
    <li className="min-w-0">
      <div className="flex items-center gap-2 py-2.5 pr-2 pl-gutter hover:bg-hover">
        <Btn
          variant="ghost"
          size="sm"
          icon={isOpen ? 'chevron-down' : 'chevron-right'}
          aria-label={`Details of ${objective.label}`}
          aria-expanded={isOpen}
          tooltip=""
          className="-ml-2 aria-expanded:bg-transparent"
          onClick={() => setChoice({ isOpen: !isOpen, expandAll: isExpanded, win })}
        />
        <Icon name="trophy" className="text-ink-subtle max-sm:hidden" />
        <div className="flex min-w-0 grow flex-wrap items-center gap-x-4 gap-y-1">
          <div className="min-w-0 grow basis-56 wrap-anywhere">
            <p className="font-medium">{objective.label}</p>
            <p className="text-[0.8125rem] text-ink-muted">
              <Facts
                of={[
                  objective.owner?.name,
                  countOf(objective.keyResults.length, 'win'),
                  children.length > 0 && countOf(children.length, 'objective'),
                ]}
              />
            </p>
          </div>
          <CommentsMenu {...{ objective, screen }} />
          {!objective.isTemplate && (
            <>
              <StatusBadge status={objective.status} />
              <Progress label={objective.label} fraction={objective.completionPercentageCalculated} />
            </>
          )}
        </div>
        <ObjectiveMenu {...{ objective, playbook }} />
      </div>

      {isOpen && (
        <div className="ml-4 border-l pb-2 sm:ml-7">
          <ObjectiveSummary objective={objective} isShowingFullAnalysis={screen.showSummaries} />
          {!objective.isTemplate && (
            <div className="px-gutter py-2">
              <FormGrid>
                <ObjectiveCaptainEditor objective={objective} part="owner" />
                <ObjectiveCaptainEditor objective={objective} part="salesResponsiblePerson" />
              </FormGrid>
            </div>
          )}
          {screen.showDriveChart && <DriveChart {...{ objective, screen }} />}
          <ul aria-label={`Key results of ${objective.label}`}>
            {objective.keyResults
              .filter((keyResult) => !keyResult.isNew)
              .map((keyResult) => (
                <KeyResultRow key={keyResult.id} {...{ keyResult, playbook }}>
                  <Beneath parent={keyResult} playbook={playbook} />
                </KeyResultRow>
              ))}
          </ul>
          <Beneath parent={objective} playbook={playbook} />
        </div>
      )}
    </li>
  );
});

/** Shows the objectives beneath another one, or beneath a key result. */
const Beneath = observer(function Beneath({
  parent,
  playbook,
}: {
  parent: Objective | KeyResult;
  playbook: PlaybookContext;
}) {
  const children = playbook.screen.tree.childrenOf(parent).filter((child) => !child.isAbandoned);
  if (children.length === 0) return null;

  return (
    <ul aria-label={`Objectives beneath ${parent.label}`}>
      {children.map((child) => (
        <ObjectiveRow key={child.id} objective={child} playbook={playbook} />
      ))}
    </ul>
  );
});

const ObjectiveMenu = observer(function ObjectiveMenu({ objective, playbook }: Props) {
  const { screen, reload } = playbook;
  const confirm = useService(Confirm);
  const flashMessages = useService(FlashMessages);
  const [dialog, setDialog] = useState<'edit' | 'add'>();
  const close = () => setDialog(undefined);

  const { isTemplate, isAbandoned, organization, organizationId, projectId } = objective;
  const link =
    organization?.isA('broker') && !isTemplate
      ? ({
          to: `${BRANCH}.vantrel.show`,
          params: { branch_id: organizationId ?? '', objective_id: objective.id },
        } as const)
      : undefined;

  const abandonTask = useTask({ policy: 'drop' }, function* () {
    const verb = isAbandoned ? 'restore' : 'abandon';
    const title = `Are you sure you want to ${verb} this objective?`;
    if (!(yield* confirm.ask({ title, confirmLabel: isAbandoned ? 'Restore' : 'Abandon' }))) return;

    const sayWhereItIs = () => {
      flashMessages.success(`${objective.label} is abandoned.`, {
        ...(link && { route: link.to, params: link.params, linkLabel: 'Open It' }),
      });
    };

    // The save removes this row, and so ends the task. The rest must run in `onSuccess`.
    yield* trySave(
      objective,
      { status: isAbandoned ? 'not_started' : 'abandoned' },
      { onSuccess: isAbandoned ? undefined : sayWhereItIs },
    );
  });

  const deleteTask = useTask({ policy: 'drop' }, function* () {
    const question = {
      title: `Delete ${objective.label}?`,
      message: 'Its key results go with it.',
      confirmLabel: 'Delete',
      isDestructive: true,
    };

    // Deleting removes this row, and so ends the task. The rest must run in `onSuccess`.
    if (yield* confirm.ask(question)) yield* tryDelete(objective, { onSuccess: reload });
  });

  return (
    <>
      <Menu aria-label={`Actions for ${objective.label}`}>
        {link && !screen.params.objective_id && (
          <MenuItem icon="arrow-right" link={link}>
            Open
          </MenuItem>
        )}
        <MenuItem icon="edit" onClick={() => setDialog('edit')}>
          Edit
        </MenuItem>
        <MenuItem icon="plus" onClick={() => setDialog('add')}>
          Add Objective Beneath
        </MenuItem>
        {!isTemplate && (
          <MenuItem icon={isAbandoned ? 'undo' : 'ban'} onClick={abandonTask.start}>
            {isAbandoned ? 'Restore' : 'Abandon'}
          </MenuItem>
        )}
        <MenuItem icon="trash-alt" isDestructive onClick={deleteTask.start}>
          Delete
        </MenuItem>
      </Menu>

      {dialog === 'edit' && (
        <ObjectiveForm objective={objective} tree={screen.tree} onClose={close} afterSave={reload} />
      )}
      {dialog === 'add' && (
        <PlayPicker
          parent={objective}
          {...{ organization, projectId, isTemplate }}
          tree={screen.tree}
          onClose={close}
          afterSave={reload}
        />
      )}
    </>
  );
});

function commentsBeneath(objective: Objective, tree: ObjectiveTree) {
  const comments = tree
    .branchOf(objective)
    .flatMap((each) => (each.isA('key-result') ? each.comments : []))
    .filter(({ isNew, isVisible }) => !isNew && isVisible);

  return sortByDescending(comments, 'createdAt');
}

/** Lists the newest comments on the key results beneath an objective. Each links to its key result. */
const CommentsMenu = observer(function CommentsMenu({
  objective,
  screen,
}: {
  objective: Objective;
  screen: PlaybookScreen;
}) {
  const formatDateTime = useFormatDateTime();
  const comments = commentsBeneath(objective, screen.tree);
  if (comments.length === 0) return null;

  return (
    <Menu
      trigger={
        <Btn
          variant="ghost"
          size="sm"
          icon="comment"
          aria-label={`${countOf(comments.length, 'comment')} on ${objective.label}`}
          tooltip="Comments"
        >
          {comments.length}
        </Btn>
      }
    >
      {comments.map((comment) => (
        <MenuItem key={comment.id} onClick={() => (screen.win = comment.commentableId ?? '')}>
          {`${comment.createdBy?.name ?? 'Someone'}, ${formatDateTime(comment.createdAt, 'MMM D')}: ${(comment.body ?? '').slice(0, 80)}`}
        </MenuItem>
      ))}
    </Menu>
  );
});
