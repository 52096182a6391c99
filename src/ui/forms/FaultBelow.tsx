/**
 * Why a text can't be read, where no `FormField` says so: in lists, where nothing may move, it lies over what stands below the
 * field while that has the focus. A screen reader has the field's title instead.
 */
export const FaultBelow = ({ children }: { children: string }) => (
  <span
    aria-hidden
    className="absolute end-0 top-full z-1 mt-1 hidden min-w-26 rounded-small bg-surface px-2 py-1 text-xs whitespace-normal text-error-ink shadow-float peer-focus:block"
  >
    {children}
  </span>
)
