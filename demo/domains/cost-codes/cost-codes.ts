import { resource } from '@demo/engine/resource';
import { costCodeLabel } from '@records/cost-codes/cost-code-label';

export const costCodes = resource('cost-codes', {
  required: ['code'],
  filters: {
    broker: (code, { names }) => names(code.one('customer.broker') ?? code.one('trucker.broker')),
    // Also finds a code by its whole label, as in "900: Trucking".
    q: (code, { text }) => {
      const label = costCodeLabel(code.text('code'), code.text('description')).toLowerCase();
      return text
        .toLowerCase()
        .split(/\s+/)
        .every((word) => label.includes(word));
    },
  },
  computed: {
    organization: (code) => code.one('customer') ?? code.one('trucker'),
    projects: (code) => code.many('project-cost-codes.project'),
  },
});

export const costCodesOfPlans = resource('job-production-plans', {
  dependents: ['job-production-plan-cost-codes'],
  computed: { 'cost-codes': (plan) => plan.many('job-production-plan-cost-codes.cost-code') },
});
