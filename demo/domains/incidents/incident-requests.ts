import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { statusActions } from '@demo/engine/status-actions';
import { settleNewIncident } from './incidents';

export const incidentRequests = resource('incident-requests', {
  required: ['tender-job-schedule-shift', 'start-at'],
  onCreate: submitRequest,
  onUpdate(request) {
    if (request.text('status') === 'rejected') submitRequest(request);
  },
});

/** Sends the request to the plan's planner. */
export function submitRequest(request: Row): void {
  const plan = request.one('tender-job-schedule-shift.job-schedule-shift.job-production-plan');

  request.set({
    status: 'submitted',
    customer: plan?.one('customer'),
    broker: plan?.one('customer.broker'),
    assignee: plan?.one('planner'),
    'time-zone-id': plan?.text('time-zone-id'),
  });
}

function keepComment(request: Row, decision: Row, { user }: { user: Row }): void {
  const body = decision.text('comment');
  if (body) request.db.add('comments', { commentable: request, body, 'created-by': user });
}

export const incidentRequestDecisions = statusActions({
  subject: 'incident-request',
  actions: {
    'incident-request-approvals': {
      from: ['submitted'],
      to: 'approved',
      effect(request, decision, context) {
        const incident = request.db.add('production-incidents', {
          subject: request.one('tender-job-schedule-shift'),
          kind: 'trucking',
          description: request.get('description'),
          'start-at': request.get('start-at'),
          'end-at': request.get('end-at'),
          'created-by': request.one('created-by'),
        });

        settleNewIncident(incident);
        request.set({ incident });
        keepComment(request, decision, context);
      },
    },
    'incident-request-rejections': { from: ['submitted'], to: 'rejected', effect: keepComment },
    'incident-request-cancellations': {
      from: ['submitted', 'rejected'],
      to: 'cancelled',
      effect: keepComment,
    },
  },
});
