import { resource } from '@demo/engine/resource';

/** Finds the plan's material that a ticket belongs to. If that material has no site, tickets from any site match. */
export const monitoredTickets = resource('material-transactions', {
  computed: {
    'job-production-plan-material-type': (ticket) => {
      const ofType = (
        ticket.one('job-production-plan')?.many('job-production-plan-material-types') ?? []
      ).filter((material) => material.one('material-type') === ticket.one('material-type'));

      return (
        ofType.find((material) => material.one('material-site') === ticket.one('material-site')) ??
        ofType.find((material) => !material.one('material-site'))
      );
    },
  },
});
