import { resource } from '@demo/engine/resource';

export const costCodes = resource('cost-codes', {
  required: ['code'],
  filters: { broker: (code, { names }) => names(code.one('customer.broker') ?? code.one('trucker.broker')) },
  computed: {
    organization: (code) => code.one('customer') ?? code.one('trucker'),
    projects: (code) => code.many('project-cost-codes.project'),
  },
});

export const costCodesOfPlans = resource('job-production-plans', {
  dependents: ['job-production-plan-cost-codes'],
  computed: { 'cost-codes': (plan) => plan.many('job-production-plan-cost-codes.cost-code') },
});
