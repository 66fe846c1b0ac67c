/*
 * Fills the glossary with two kinds of terms: those with a definition, and those that have only a
 * suggestion for one. The difference matters elsewhere, because the glossary's feed leaves out
 * terms without a definition. A few of the defined terms are also marked as read aloud, and that
 * mark decides whether a term gets an audio address.
 */
import { seed } from '@demo/engine/seed';

/**
 * Each key is stored as the term itself, so changing a key changes what readers see. The terms are
 * added in the order in which they stand here.
 */
const TERMS: Record<string, string> = {
  'Asphalt binder': 'The petroleum-based glue that holds the stone of a mix together.',
  'Back haul': 'A load carried on the way back to the plant, so that the truck is not empty.',
  'Base course': 'The lower layers of a pavement, which carry the load of the traffic.',
  Bobtail: 'A tractor that drives without its trailer.',
  Broom: 'Sweeping the old surface clean before the tack coat is sprayed.',
  'Cold joint': 'A seam between two passes, where the first one had cooled before the second was laid.',
  'Cold load': 'A load of mix that has fallen below the temperature at which it can be compacted.',
  Compaction: 'Rolling the mat until the mix is dense enough to keep water out.',
  Crown: 'The slight rise along the middle of a road, from which the rain runs off.',
  'Cycle time': 'How long a truck takes from one load at the plant to the next.',
  Demurrage: 'Pay for the time that a truck waits beyond what was agreed.',
  Dispatch: 'Telling each driver where to be, when, and with which trailer.',
  'Drum plant': 'A plant that mixes continuously, in one turning drum.',
  Emulsion: 'Asphalt binder carried in water, which is sprayed as a tack coat.',
  'End dump': 'A trailer that tips its load out at the back.',
  Flowboy: 'A trailer with a moving floor, which unloads without tipping.',
  'Haul road': 'The way that trucks take on the site itself.',
  'Hot mix': 'Asphalt mixed and laid hot, usually above 275 degrees Fahrenheit.',
  'Job mix formula': 'The recipe of a mix: its stone sizes, its binder and how much of each.',
  Lift: 'One layer of asphalt, laid in one pass.',
  Lineup: 'The trucks chosen for a day, job by job, in the order in which they load.',
  'Load-out': 'Filling trucks under the silo, and weighing them.',
  Mat: 'The fresh layer of asphalt behind the paver.',
  'Material transfer vehicle':
    'A machine between the truck and the paver, which mixes the load again and keeps the paver moving.',
  Milling: 'Grinding off the old surface so that a new one can be laid at the same height.',
  Overlay: 'A new layer of asphalt over an existing pavement.',
  Overrun: 'Tons laid beyond the goal of the plan.',
  Paver: 'The machine that spreads the mix at an even thickness and width.',
  Planner: 'Whoever sets up the plan of a job: its tons, its trucks and its times.',
  'Prime coat': 'A thin spray that binds the top of a stone base.',
  'Quad axle': 'A dump truck with four rear axles. It carries about 22 tons.',
  'Reclaimed asphalt': 'Old pavement that was milled off and goes into new mix.',
  Screed: 'The heated plate at the back of the paver that levels and smooths the mat.',
  'Scale ticket': 'The slip that says what a truck weighed, and so how much it carried.',
  Segregation: 'Coarse stone that has come apart from the fine, and leaves rough spots in the mat.',
  Silo: 'A tall bin in which a plant keeps finished mix hot.',
  'Spread rate': 'How many pounds of mix cover one square yard.',
  Standby: 'Hours for which a truck is paid while there is nothing to haul.',
  Surge: 'Mix made ahead of the trucks, so that the plant need not stop.',
  'Tack coat': 'A sticky spray that bonds a new layer to the one beneath it.',
  Tailgate: 'The gate at the back of a dump bed. Some mixes stick to it unless it is sprayed.',
  Tender: 'An offer of shifts to a trucker, which it accepts or turns down.',
};

// Terms that somebody has asked for, and that have no definition yet.
const UNDEFINED = ['Balance mix design', 'Thermal profile', 'Windrow'];

/**
 * These must match keys of `TERMS` letter for letter. A name that matches none raises no error;
 * the term just stays without a recording.
 */
const READ_ALOUD = new Set(['Cold load', 'Cycle time', 'Tack coat']);

export const glossarySeed = seed('glossary', [], ({ db }) => {
  for (const [term, definition] of Object.entries(TERMS)) {
    // The mark is stored as true or false for each defined term: "Tack coat" gets true and so an
    // `audio-url`, while "Silo" gets false and a null one.
    db.add('glossary-terms', { term, definition, '_is-read-aloud': READ_ALOUD.has(term) });
  }
  // No `definition` is set here, and no mark for reading aloud, so these terms have a null
  // `audio-url`. The suggestion uses the term in lower case: "Windrow" becomes 'What crews mean by
  // "windrow".'
  for (const term of UNDEFINED)
    db.add('glossary-terms', {
      term,
      'definition-suggestions': [`What crews mean by "${term.toLowerCase()}".`],
    });
});
