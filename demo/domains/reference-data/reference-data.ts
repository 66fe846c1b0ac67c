import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';

export const applicationSettings = resource('application-settings', {
  required: ['key', 'value'],
  validate(setting) {
    const namesakes = setting.db.where('application-settings', { key: setting.text('key') });
    if (namesakes.length > 1) throw invalid({ key: 'has already been taken' });
  },
});

export const shiftFeedbackReasons = resource('shift-feedback-reasons', {
  required: ['name', 'kind'],
  filters: {
    'has-corrective-action': (reason, { isTrue }) => Boolean(reason.text('corrective-action')) === isTrue,
  },
});

export const qualityControlClassifications = resource('quality-control-classifications', {
  required: ['name', 'broker'],
});

export const cancellationReasonTypes = resource('job-production-plan-cancellation-reason-types', {
  required: ['name', 'slug'],
});

export const lineItemClassifications = resource('time-sheet-line-item-classifications', {
  required: ['name'],
  meta: {
    can_delete: (classification) =>
      classification.db.where('time-sheet-line-items', {
        'time-sheet-line-item-classification': classification,
      }).length === 0,
  },
});
