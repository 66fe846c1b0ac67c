/** A material by its name, placed at a rate; or a pause. */
export type WorkStep =
  | { description: string; material: string; tons: number; perHour: number }
  | { description: string; pauseMinutes: number };

export interface KindOfWork {
  name: string;
  startTime: string;
  trailer: string;
  steps: readonly WorkStep[];
}

export const KINDS_OF_WORK = {
  paving: {
    name: 'Binder and Surface',
    startTime: '06:30',
    trailer: 'Semi End Dump',
    steps: [
      { description: 'Binder course', material: 'Binder', tons: 480, perHour: 120 },
      { description: 'Move the paver back', pauseMinutes: 30 },
      { description: 'Surface course', material: 'Surface', tons: 300, perHour: 100 },
    ],
  },
  surface: {
    name: 'Surface Paving',
    startTime: '07:00',
    trailer: 'Live Bottom',
    steps: [{ description: 'Mainline surface', material: 'Surface', tons: 840, perHour: 120 }],
  },
  milling: {
    name: 'Milling',
    startTime: '06:00',
    trailer: 'Semi End Dump',
    steps: [{ description: 'Mill two inches', material: 'Millings', tons: 720, perHour: 90 }],
  },
  stone: {
    name: 'Stone Base',
    startTime: '07:30',
    trailer: 'Quad Axle',
    steps: [{ description: 'Place and roll base', material: 'CA-6', tons: 600, perHour: 80 }],
  },
  patching: {
    name: 'Patching',
    startTime: '08:00',
    trailer: 'Tri-Axle',
    steps: [{ description: 'Full-depth patches', material: 'Binder', tons: 180, perHour: 30 }],
  },
  night: {
    name: 'Night Paving',
    startTime: '20:00',
    trailer: 'Live Bottom',
    steps: [
      { description: 'Set the lane closure', pauseMinutes: 30 },
      { description: 'Surface course', material: 'Surface', tons: 900, perHour: 120 },
    ],
  },
} satisfies Record<string, KindOfWork>;
