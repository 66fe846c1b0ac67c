import { resource } from '@demo/engine/resource';

export const brokerSettingChoices = resource('brokers', {
  filters: { 'has-help-text': (broker, { isTrue }) => Boolean(broker.text('help-text')) === isTrue },
  topMeta: () => ({
    'customer-operations-visible-plan-statuses': [
      'editing',
      'submitted',
      'approved',
      'complete',
      'cancelled',
    ],
    'default-gps-notification-max-untracked-minutes': 45,
  }),
});

export const customerSettingChoices = resource('customers', {
  topMeta: () => ({ 'plan-estimates-cost-codes-via': ['segments', 'material_transactions'] }),
});

export const acknowledgementSubscriptions = resource('shift-acknowledgement-subscriptions', {
  required: ['trucker', 'user'],
});
