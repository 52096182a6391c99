/** As high as the window: what stands below comes into view with the text, not before it. */
export const GuideLoading = ({ children }: { children: string }) => <output className="block min-h-dvh">{children}</output>
