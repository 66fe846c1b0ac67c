/** People or machines. The server calls one person of a crew a `laborer`. */
export type CrewType = 'labor' | 'equipment';
