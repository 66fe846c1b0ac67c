import { resource } from '@demo/engine/resource';
import { versioned } from '../plans/versions';

export const incidentVersions = versioned('incidents');

export const tagsOfIncidents = resource('incidents', {
  computed: { 'incident-tags': (incident) => incident.many('incident-tag-incidents.incident-tag') },
});

export const participantsOfIncidents = resource('safety-incidents', {
  computed: {
    'incident-participants': (incident) => incident.db.where('incident-participants', { incident }),
  },
});

export const incidentParticipants = resource('incident-participants', { required: ['name', 'incident'] });
