import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanStatusForm } from '@features/plans/status/plan-status-form';
import { statusOptions } from '@records/plans/status/status-options';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem, MenuSeparator } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { NextScreen } from './plan-edit-state';

interface Props extends PlanEditorProps {
  saveAndGo: (next: NextScreen) => void;
}

/** A menu with other ways to leave the form, such as "Save and Duplicate". */
export const PostActions = observer(function PostActions({ plan, saveAndGo }: Props) {
  const router = useService(Router);
  const statuses = statusOptions(plan, useService(SessionUser));
  const [isAbandoning, setAbandoning] = useState(false);

  const { id, isTemplate, startOn } = plan;
  const canAbandon = statuses.some(({ label }) => label === 'abandoned');

  function close() {
    setAbandoning(false);
    if (plan.status !== 'abandoned') return;

    if (plan.isTemplateOnly) router.transitionTo('~job-production-plans.templates');
    else router.transitionTo('~job-production-plans', { query: { startOn } });
  }

  return (
    <>
      <Menu trigger={<Btn icon="ellipsis-h" aria-label="More actions" tooltip="" />}>
        <MenuItem
          icon="copy"
          onClick={() =>
            saveAndGo({ to: '~job-production-plans.duplicate', query: { 'selected-template-id': id } })
          }
        >
          {isTemplate ? 'Save and Use Template' : 'Save and Duplicate'}
        </MenuItem>
        <MenuItem
          icon="plus"
          onClick={() => saveAndGo({ to: '~job-production-plans.new', query: { isTemplate, startOn } })}
        >
          Save and Start Another
        </MenuItem>

        {canAbandon && (
          <>
            <MenuSeparator />
            <MenuItem icon="ban" isDestructive onClick={() => setAbandoning(true)}>
              Abandon Plan
            </MenuItem>
          </>
        )}
      </Menu>

      {isAbandoning && (
        <PlanStatusForm
          plans={[plan]}
          newStatus="abandoned"
          change={plan.changeStatusTask.perform}
          onClose={close}
        />
      )}
    </>
  );
});
