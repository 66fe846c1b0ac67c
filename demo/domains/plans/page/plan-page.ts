import { isCounted, tonsOfTickets } from '@demo/domains/tickets/tickets';
import { resource } from '@demo/engine/resource';
import { hoursBetween } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';

/** The lists of a plan whose rows have a site, with the relationship that holds the site. */
const SITE_LINKS = {
  'job-production-plan-material-sites': 'material-site',
  'job-production-plan-material-types': 'material-site',
  'job-production-plan-segments': 'material-site',
  'job-schedule-shifts': 'start-site',
};

export const materialSiteChanges = resource('job-production-plan-material-site-changes', {
  required: ['job-production-plan', 'old-material-site', 'new-material-site'],
  onCreate(change) {
    const [oldSite, newSite] = [change.one('old-material-site'), change.one('new-material-site')];
    const links = change.many('job-production-plan.job-production-plan-material-sites');

    const plan = change.one('job-production-plan');
    if (oldSite && plan?.get('_start-site') === oldSite.reference)
      plan.set({ '_start-site': newSite?.reference });

    // A plan cannot have the same site twice.
    if (links.some((link) => link.one('material-site') === newSite))
      links.find((link) => link.one('material-site') === oldSite)?.remove();

    for (const [list, key] of Object.entries(SITE_LINKS)) {
      for (const part of change.many(`job-production-plan.${list}`)) {
        if (part.one(key) === oldSite) part.set({ [key]: newSite });
      }
    }
  },
});

export const riskSuggestions = resource('job-production-plan-safety-risks-suggestions', {
  required: ['job-production-plan'],
  onCreate(suggestion) {
    const plan = suggestion.one('job-production-plan');
    const risks = ['Trucks backing in without a spotter', 'Heat, and too little water'];
    if (plan?.one('material-sites')) risks.push('Hot asphalt at the tailgate');

    suggestion.set({ risks });
  },
});

export const ticketSummaries = resource('job-production-plan-material-transaction-summaries', {
  required: ['job-production-plan'],
  onCreate(summary) {
    const tickets = summary.many('job-production-plan.material-transactions').filter(isCounted);

    summary.set({
      'tons-by-material-type': [...groupToMap(tickets, (ticket) => ticket.one('material-type'))].map(
        ([type, loads]) => ({
          material_type_name: type?.text('name'),
          tons: tonsOfTickets(loads).toFixed(2),
        }),
      ),
    });
  },
});

export const subscriptions = resource('job-production-plan-subscriptions', {
  computed: {
    'calculated-contact-method': (subscription) =>
      subscription.one('user')?.text('mobile-number') ? 'mobile_number' : 'email_address',
  },
});

export const jobSiteTimes = resource('job-site-times', {
  computed: { hours: (time) => hoursBetween(time.text('start-at'), time.text('end-at')) },
});
