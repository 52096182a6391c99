/** Stands for a value that is missing. */
export const NoValue = () => <span className="text-faint">—</span>
