import type { Plan } from './plan';

/** What the plan's own screens call it. Unlike `formattedJobName`, it never falls back on the id. */
export function planTitle({ isTemplate, templateName, jobName, jobNumber, jobSite }: Plan): string {
  return (isTemplate && templateName) || jobName || jobNumber || jobSite?.name || 'Untitled plan';
}
