import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { TextLink } from '@ui/navigation/text-link';
import type { ReactNode } from 'react';

export function isAboutWork({ subjectType }: ReportIncident): boolean {
  return subjectType === 'job-production-plan' || subjectType === 'tender-job-schedule-shift';
}

/** Returns what the incident is about: the name of its plan, site or company, with a link if the user may open that page. */
export function incidentSubject(incident: ReportIncident): ReactNode {
  const { subjectLink, jobProductionPlan: plan } = incident;
  const name = (isAboutWork(incident) && plan?.jobName) || incident.subjectName;

  return subjectLink && name ? <TextLink {...subjectLink}>{name}</TextLink> : name;
}
