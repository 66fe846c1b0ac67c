import type { PlanEditor } from '@features/plans/editor/plan-editor';
import type { IconSource } from '@ui/icons/icon';
import { Shovel } from 'lucide-react';
import { crewAndEquipment } from './crew-and-equipment';
import { defaultsAndSettings } from './defaults-and-settings';
import { jobParameters } from './job-parameters';
import { materialsAndSites } from './materials-and-sites';
import { planning } from './planning';
import { safetyPlanning } from './safety-planning';
import { startTimes } from './start-times';

export interface Section {
  /** The section's name in the address. */
  value: string;
  title: string;
  icon: IconSource;
  editors: readonly PlanEditor[];
}

export const SECTIONS: readonly Section[] = [
  { value: 'job_parameters', title: 'Job Parameters', icon: 'cog', editors: jobParameters },
  { value: 'start_times', title: 'Start Times', icon: 'clock', editors: startTimes },
  { value: 'materials_and_sites', title: 'Materials and Sites', icon: Shovel, editors: materialsAndSites },
  { value: 'planning', title: 'Planning', icon: 'truck', editors: planning },
  { value: 'safety_planning', title: 'Safety Planning', icon: 'hard-hat', editors: safetyPlanning },
  { value: 'crew_and_equipment', title: 'Crew and Equipment', icon: 'crew', editors: crewAndEquipment },
  {
    value: 'defaults_and_settings',
    title: 'Defaults and Settings',
    icon: 'sliders',
    editors: defaultsAndSettings,
  },
];
