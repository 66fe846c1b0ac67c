import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import { canUserEdit, type PlanProps } from '@features/plans/frame/plan';
import { JPP_SHOW_META_OPTIONS } from '@features/plans/frame/plan-show-query';
import { planningBoardLink } from '@features/plans/navigation/day-links';
import { movesWithWork } from '@features/plans/schedule-change/moves-with-work';
import { ScheduleChangeDialog } from '@features/plans/schedule-change/schedule-change-dialog';
import { PlanStatusForm } from '@features/plans/status/plan-status-form';
import { PutOnHoldForm } from '@features/plans/status/put-on-hold-form';
import { isBefore } from '@lib/dates/compare-dates';
import { isStepForward, statusAction } from '@lib/labels/status-labels';
import { Clock } from '@platform/clock/clock';
import { expectedStartAt } from '@records/plans/plan-start';
import { CALLED_OFF_STATUSES, DRAFT_STATUSES } from '@records/plans/status/plan-statuses';
import type { NewStatus } from '@records/plans/status/plan-transitions';
import { statusOptions } from '@records/plans/status/status-options';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Menu, MenuItem, MenuSection } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { StartOnForm } from '../editors/start-on-form';

export const PlanActions = observer(function PlanActions({ plan }: PlanProps) {
  const sessionUser = useService(SessionUser);
  const clock = useService(Clock);
  const [newStatus, setNewStatus] = useState<NewStatus | null>(null);
  const [dialog, setDialog] = useState<'hold' | 'start' | 'schedule' | null>(null);
  const onClose = () => setDialog(null);

  const offered = statusOptions(plan, sessionUser)
    .map(({ label }) => label)
    // A template without a day has no work to approve. It can only be given up, or taken back.
    .filter((status) => !plan.isTemplateOnly || !isStepForward(status));
  // A plan has at most one next step at a time. A plan that lies ahead cannot be completed yet.
  const isAhead = isBefore(clock.now(), expectedStartAt(plan));
  const next = offered.find((status) => isStepForward(status) && !(status === 'complete' && isAhead));
  const others = offered.filter((status) => status !== next);

  const mayPlan = canUserEdit(plan) && !plan.isTemplateOnly;
  const isDraft = DRAFT_STATUSES.has(plan.status);
  const isApproved = plan.status === 'approved';
  const duplication: LinkTarget = {
    to: '~job-production-plans.duplicate',
    query: { 'selected-template-id': plan.id },
  };

  return (
    <>
      {canUserEdit(plan) && (
        <BtnLinkTo to="~job-production-plans.show.edit" icon="edit">
          Edit
        </BtnLinkTo>
      )}
      {plan.isTemplateOnly && canUserEdit(plan) && (
        <BtnLinkTo {...duplication} variant="primary" icon="copy">
          Use Template
        </BtnLinkTo>
      )}
      {next && (
        <Btn variant="primary" onClick={() => setNewStatus(next)}>
          {statusAction(next)}
        </Btn>
      )}

      <Menu trigger={<Btn icon="ellipsis-h" aria-label="More actions" tooltip="" />}>
        {!plan.isTemplateOnly && (
          <MenuItem
            icon="analytics"
            link={{
              to: '~monitor.job-production-plan-monitoring',
              query: { planId: plan.id, hideSelector: true },
            }}
          >
            Monitor
          </MenuItem>
        )}
        <MenuItem icon="bullhorn" link={{ to: '~job-production-plans.show.broadcast-messages' }}>
          Broadcast Messages
        </MenuItem>
        <MenuItem icon="shield" link={{ to: '~job-production-plans.show.safety-meeting' }}>
          Safety Meeting
        </MenuItem>
        <MenuItem icon="incident" link={{ to: '~job-production-plans.show.incidents' }}>
          Incidents
        </MenuItem>
        <MenuItem icon="plus" link={{ to: '~job-production-plans.show.incidents.new' }}>
          Report Incident
        </MenuItem>
        {mayPlan && isDraft && !plan.isScheduleLocked && !movesWithWork(plan) && (
          <MenuItem icon="clock" onClick={() => setDialog('start')}>
            Set Start
          </MenuItem>
        )}
        {mayPlan && (isDraft || isApproved) && !plan.isScheduleLocked && (
          <MenuItem icon="calendar-clock" onClick={() => setDialog('schedule')}>
            Change Schedule
          </MenuItem>
        )}
        {mayPlan && (
          <MenuItem icon="copy" link={duplication}>
            Duplicate
          </MenuItem>
        )}
        {mayPlan && (isDraft || isApproved) && !plan.isOnHold && (
          <MenuItem icon="pause" onClick={() => setDialog('hold')}>
            Put on Hold
          </MenuItem>
        )}
        {plan.startOn && !plan.isTemplate && (
          <MenuItem icon="calendar-days" link={planningBoardLink(plan.startOn)}>
            Show on Planning Board
          </MenuItem>
        )}

        {others.length > 0 && (
          <MenuSection title="Status">
            {others.map((status) => (
              <MenuItem
                key={status}
                icon={CALLED_OFF_STATUSES.has(status) ? 'ban' : 'undo'}
                isDestructive={CALLED_OFF_STATUSES.has(status)}
                onClick={() => setNewStatus(status)}
              >
                {`${statusAction(status)} Plan`}
              </MenuItem>
            ))}
          </MenuSection>
        )}
      </Menu>

      {newStatus && (
        <PlanStatusForm
          plans={[plan]}
          newStatus={newStatus}
          change={(change) => plan.changeStatusTask.perform({ ...change, meta: JPP_SHOW_META_OPTIONS })}
          onClose={() => setNewStatus(null)}
        />
      )}
      {dialog === 'hold' && <PutOnHoldForm plan={plan} onClose={onClose} />}
      {dialog === 'schedule' && <ScheduleChangeDialog plan={plan} onClose={onClose} />}
      {dialog === 'start' && <StartOnForm plan={plan} onClose={onClose} />}
    </>
  );
});
