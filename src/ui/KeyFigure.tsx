/** The one figure of a card that counts most, as large as there is room for: no sum is torn apart. */
export const KeyFigure = ({ children }: { children: string }) => (
  <div className="@container">
    <p className="leading-(--leading-2xl) font-semibold tracking-[-0.01em] whitespace-nowrap" style={{ fontSize: `min(var(--type-2xl), ${180 / children.length}cqi)` }}>
      {children}
    </p>
  </div>
)
